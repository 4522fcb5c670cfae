#include "multivariate/grouptests/manova.h"

#include "multivariate/grouptests/correlationaxes.h"
#include "numerics/components/componentanalysis.h"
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
#include <vector>

namespace multivariate {

namespace {

// The power of ten to which the values are rounded; none when they have more than six digits.
std::optional<double> roundingUnit(const num::TarrayD &column) {
    const num::Interval range = num::rangeOf(column);
    const double largest = std::max(std::abs(range.lower), std::abs(range.upper));
    const int leading = static_cast<int>(std::floor(std::log10(largest)));
    for (int exponent = leading; exponent > leading - 6; --exponent) {
        const double unit = std::pow(10, exponent);
        const auto isMultiple = [unit](double x) { return std::abs(std::remainder(x, unit)) < 1e-3 * unit; };
        if (std::ranges::all_of(column, isMultiple)) return unit;
    }
    return std::nullopt;
}

// The units that make the directions which constraints fix vary least. What is left of their variance comes
// from rounding, or from constraints that are not linear, as those of landmarks. So a rounded column is
// measured in what it is rounded to, and all others, such as coordinates, in one common unit. No unit is
// larger than a third of its column's standard deviation.
num::TarrayD columnUnits(const num::TarrayDD &data, const num::TarrayD &deviations) {
    num::TarrayD units = deviations;
    for (double &unit : units) unit /= 3;
    std::vector<int> unrounded;
    double common = HUGE_VAL;
    for (int j = 1; j <= data.columns(); ++j) {
        if (deviations[j] == 0) continue;
        if (const auto unit = roundingUnit(data.column(j))) {
            units[j] = std::min(units[j], *unit);
        } else {
            unrounded.push_back(j);
            common = std::min(common, units[j]);
        }
    }
    for (const int j : unrounded) units[j] = common;
    return units;
}

std::optional<num::TarrayDD> leadingScores(const num::TarrayDD &data, int most, num::Context &context) {
    num::TarrayDD table = data;
    const num::TarrayD deviations = standardizeColumns(table, num::roundingErrors(data));
    auto axes = correlationAxes(table, context);
    if (!axes) return std::nullopt;
    if (axes->scores.columns() <= most) return std::move(axes->scores);

    num::TarrayD factors = columnUnits(data, deviations);
    for (int j = 1; j <= factors.size(); ++j) factors[j] = factors[j] > 0 ? deviations[j] / factors[j] : 0;
    num::scaleColumns(table, factors);
    const num::Components components = num::findComponents(table, context);
    if (components.d.empty()) return std::nullopt;
    table = num::product(table, num::columnsFrom(components.V, 1, most));
    standardizeColumns(table, num::TarrayD(most));
    axes = correlationAxes(table, context);
    if (!axes) return std::nullopt;
    return std::move(axes->scores);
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
    const num::GroupSquares squares = num::groupSquares(*scores, groupnums, groups);

    // All rows together have the sum of squares n - 1 in every direction.
    num::TarrayD within;
    num::TarrayDD vectors;
    if (directions > 0 && !num::eigensym(squares.within, within, vectors, context)) return {};
    if (directions == 0 || errorDf < directions || std::ranges::min(within) < 1e-12 * data.rows()) {
        context.fail(errorDf < directions ? tooManyVariables : "Singular covariance matrix");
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
