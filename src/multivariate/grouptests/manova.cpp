#include "multivariate/grouptests/manova.h"

#include "multivariate/grouptests/correlationaxes.h"
#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/wilks.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <cmath>

namespace multivariate {

namespace {

// Constraints leave little variance in the directions that they fix: from rounding, inexact totals or
// curvature. So do variables that follow each other closely. But what is fixed, such as a total or a size,
// mostly has a large mean: this relates the variance of each direction to the mean square that independent
// columns with half the means would give it. A column may lie far from 0 by itself, so this counts only up to
// 20 standard deviations.
void relateToMeanSquares(num::TarrayDD &standardized, num::TarrayD means, const num::TarrayD &deviations) {
    for (int j = 1; j <= means.size(); ++j)
        means[j] = deviations[j] > 0 ? std::clamp(means[j] / (2 * deviations[j]), -20.0, 20.0) : 0;
    const double length = std::sqrt(1 + num::dot(means, means));
    for (int i = 1; i <= standardized.rows(); ++i) {
        const double along = num::dot(standardized[i], means);
        num::addScaled(standardized[i], -along / (length * (length + 1)), means);
    }
}

std::optional<num::TarrayDD> leadingScores(const num::TarrayDD &data, int most, num::Context &context) {
    const bool constrained = most < data.columns();
    num::TarrayDD table = data;
    num::TarrayD errors = num::roundingErrors(data);
    if (constrained) {
        const double largest = std::ranges::max(errors);
        for (int j = 1; j <= errors.size(); ++j) // 1E-17 and -1E-17 beside coefficients are 0
            if (const num::Interval range = num::rangeOf(data.column(j));
                range.lower <= 0 && range.upper >= 0)
                errors[j] = largest;
    }
    const num::TarrayD deviations = standardizeColumns(table, errors);
    if (constrained) relateToMeanSquares(table, num::columnMeans(data), deviations);
    auto axes = correlationAxes(table, context);
    if (!axes) return std::nullopt;
    if (axes->scores.columns() <= most) return std::move(axes->scores);
    return num::columnsFrom(axes->scores, 1, most);
}

num::PairwiseTests hotellingTests(const GroupSeparation &separation, double p) {
    const num::TarrayDD &means = separation.means;
    num::PairwiseTests pairs(means.rows());
    for (int i = 2; i <= means.rows(); ++i)
        for (int j = 1; j < i; ++j) {
            const double ma = separation.sizes[i], mb = separation.sizes[j], df2 = ma + mb - p - 1;
            if (ma + mb <= separation.variables + 1) continue;
            double d2 = 0;
            for (int k = 1; k <= means.columns(); ++k) d2 += std::pow(means[i][k] - means[j][k], 2);
            const double t2 = ma * mb * d2 / (ma + mb);
            pairs.set(i, j, d2, num::pFisher(t2 * df2 / ((ma + mb - 2) * p), p, df2));
        }
    return pairs;
}

} // namespace

GroupSeparation groupSeparation(const num::TarrayDD &data, const num::TarrayI &groupnums, int groups,
                                int constraints, num::Context &context) {
    const auto scores = leadingScores(data, data.columns() - constraints, context);
    if (!scores) return {};
    const int directions = scores->columns(), errorDf = data.rows() - groups;
    if (errorDf < directions) return {};
    const num::GroupSquares squares = num::groupSquares(*scores, groupnums, groups);

    // All rows together have the sum of squares n - 1 in every direction.
    num::TarrayD within;
    num::TarrayDD vectors;
    if (directions > 0 && !num::eigensym(squares.within, within, vectors, context)) return {};
    if (directions == 0 || std::ranges::min(within) < 1e-12 * data.rows()) {
        context.fail("Singular covariance matrix");
        return {};
    }
    for (double &value : within) value = std::sqrt(errorDf / value);
    num::scaleColumns(vectors, within);

    GroupSeparation result{data.rows(), directions + constraints,
                           constraints, squares.counts,
                           {},          num::product(squares.means, vectors)};
    num::TarrayDD weighted = result.means;
    for (int group = 1; group <= groups; ++group)
        for (double &value : weighted[group]) value *= std::sqrt(1.0 * squares.counts[group] / errorDf);
    if (!num::eigenleading(num::crossProducts(weighted), 0, result.eval, vectors, context)) return {};
    result.eval.resize(std::min(directions, groups - 1));
    for (double &value : result.eval)
        if (value < 1e-20) value = 0; // equal means, but for rounding
    if (result.eval[1] == 0) context.notice("MANOVA failed");
    return result;
}

ManovaTests manovaTests(const GroupSeparation &separation) {
    const int groups = separation.sizes.size(), errorDf = separation.rows - groups;
    const int p = separation.variables - separation.constraints, q = groups - 1;
    ManovaTests tests;
    auto &pillai = tests.pillai;
    double logLambda = 0;
    for (const double value : separation.eval) {
        logLambda -= std::log1p(value);
        pillai.trace += value / (1 + value);
    }
    tests.wilks = num::raoTest(logLambda, p, q, errorDf);

    const double s = std::min(p, q);
    pillai.df1 = p * q;
    pillai.df2 = s * (errorDf - p + s);
    pillai.f = pillai.trace < s ? pillai.trace / (s - pillai.trace) * pillai.df2 / pillai.df1 : HUGE_VAL;
    pillai.p = num::pFisher(pillai.f, pillai.df1, pillai.df2);
    tests.pairs = hotellingTests(separation, p);
    return tests;
}

} // namespace multivariate
