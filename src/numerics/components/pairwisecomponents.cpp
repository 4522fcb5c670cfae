#include "numerics/components/componentanalysis.h"

#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/covariances.h"
#include "numerics/subarrays.h"

#include <algorithm>

namespace num {

namespace {

constexpr int maximumColumns = 2000;

// The means of the groups, a row for each. As in groupMeans, equal values have exactly that mean.
TarrayDD knownMeans(const TarrayDD &a, View<const int> groupnums, int ngroups) {
    TarrayDD means(ngroups, a.columns());
    TarrayII counts(ngroups, a.columns());
    for (int i = 1; i <= a.rows(); ++i) {
        const int g = groupnums[i];
        if (g < 1 || g > ngroups) continue;
        for (int j = 1; j <= a.columns(); ++j)
            if (!isMissing(a[i][j])) means[g][j] += (a[i][j] - means[g][j]) / ++counts[g][j];
    }
    return means;
}

// Rows of no group are all `gap`.
TarrayDD deviations(TarrayDD a, View<const int> groupnums, const TarrayDD &means, double gap) {
    for (int i = 1; i <= a.rows(); ++i) {
        const int g = groupnums[i];
        for (int j = 1; j <= a.columns(); ++j)
            a[i][j] = g < 1 || g > means.rows() || isMissing(a[i][j]) ? gap : a[i][j] - means[g][j];
    }
    return a;
}

Components positiveComponents(TarrayDD covariances, Context &context) {
    TarrayD d;
    TarrayDD V;
    if (!eigensym(std::move(covariances), d, V, context)) return {};
    eigsrt(d, V);
    const double rounding = 1e-15 * d.size() * d[1];
    d.resize(static_cast<int>(std::ranges::count_if(d, [=](double value) { return value > rounding; })));
    if (d.empty()) {
        context.fail("Total variance is zero");
        return {};
    }
    V = columnsFrom(V, 1, d.size());
    makeSumsPositive(V);
    return {std::move(d), std::move(V)};
}

} // namespace

ComponentAnalysis analysePairwise(const TarrayDD &data, View<const int> groupnums, int ngroups,
                                  GroupMode groups, Context &context) {
    if (data.columns() > maximumColumns) {
        context.fail("Pairwise deletion handles maximum 2,000 columns");
        return {};
    }
    const TarrayI oneGroup(data.rows(), 1);
    const TarrayDD overall = knownMeans(data, oneGroup, 1);
    TarrayDD analysed = deviations(data, oneGroup, overall, missing);
    if (groups != GroupMode::Disregard) analysed = knownMeans(data, groupnums, ngroups);
    if (groups == GroupMode::Within) analysed = deviations(data, groupnums, analysed, missing);

    TarrayDD covariances = pairwiseCovariances(std::move(analysed));
    if (hasMissing(covariances)) {
        context.fail("Pairwise deletion needs at least 2 complete rows for every pair of columns");
        return {};
    }
    ComponentAnalysis result;
    static_cast<Components &>(result) = positiveComponents(std::move(covariances), context);
    if (result.d.empty()) return {};
    result.scores = product(deviations(data, oneGroup, overall, 0), result.V);
    result.meanshape = TarrayD(overall[1]);
    return result;
}

} // namespace num
