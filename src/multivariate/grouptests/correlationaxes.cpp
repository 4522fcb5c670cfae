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
    for (double &factor : factors) factor = factor > 0 ? 1 / factor : 0;
    num::scaleColumns(data, factors);
    return deviations;
}

std::optional<CorrelationAxes> correlationAxes(const num::TarrayDD &standardized, num::Context &context) {
    num::TarrayD values, factors;
    CorrelationAxes axes;
    num::TarrayDD vectors;
    if (!num::eigensym(num::crossProducts(standardized), values, vectors, context)) return std::nullopt;
    num::eigsrt(values, vectors);
    for (const double squares : values)
        if (const double variance = squares / (standardized.rows() - 1); variance >= leastEigenvalue) {
            axes.variances.push_back(variance);
            factors.push_back(1 / std::sqrt(variance));
        }

    axes.vectors = num::TarrayDD(vectors.rows(), factors.size());
    for (int i = 1; i <= vectors.rows(); ++i)
        std::ranges::copy(vectors[i].head(factors.size()), axes.vectors[i].begin());
    axes.scores = num::product(standardized, axes.vectors);
    num::scaleColumns(axes.scores, factors);
    return axes;
}

} // namespace multivariate
