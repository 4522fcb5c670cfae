/*
 * Finds the principal axes of a table by way of its correlation matrix. The table must first go
 * through standardizeColumns; correlationAxes then drops the axes with almost no variance and
 * scales the scores on the rest to the variance 1.
 */
#include "multivariate/grouptests/correlationaxes.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"

#include <cmath>

namespace multivariate {

num::TarrayD standardizeColumns(num::TarrayDD &data, const num::TarrayD &roundingErrors) {
    num::centre(data);
    const num::TarrayD deviations = num::columnDeviations(data, roundingErrors);
    num::TarrayD factors = deviations;
    // A constant column gets the factor 0 instead of a division by 0.
    for (double &factor : factors) factor = factor > 0 ? 1 / factor : 0;
    num::scaleColumns(data, factors);
    return deviations;
}

std::optional<CorrelationAxes> correlationAxes(const num::TarrayDD &standardized, num::Context &context) {
    num::TarrayD values;
    num::TarrayDD vectors;
    if (!num::eigensym(num::crossProducts(standardized), values, vectors, context)) return std::nullopt;
    // Sorting from the largest down puts the axes to keep in the leading columns, which the copy
    // with head relies on.
    num::eigsrt(values, vectors);
    CorrelationAxes axes;
    for (const double squares : values)
        if (const double variance = squares / (standardized.rows() - 1); variance >= leastEigenvalue)
            axes.variances.push_back(variance);

    axes.vectors = num::TarrayDD(vectors.rows(), axes.variances.size());
    for (int i = 1; i <= vectors.rows(); ++i)
        std::ranges::copy(vectors[i].head(axes.variances.size()), axes.vectors[i].begin());
    axes.scores = num::product(standardized, axes.vectors);
    num::TarrayD factors = axes.variances;
    for (double &factor : factors) factor = 1 / std::sqrt(factor);
    num::scaleColumns(axes.scores, factors);
    return axes;
}

} // namespace multivariate
