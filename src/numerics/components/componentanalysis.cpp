#include "numerics/components/componentanalysis.h"

#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/imputation.h"
#include "numerics/subarrays.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace num {

namespace {

// Gives the columns standard deviation 1 for the correlation matrix; else only removes deviations that are
// mere rounding. Returns the factors of the columns, or none after a failure.
TarrayD prepare(TarrayDD &centred, const TarrayD &rounding, bool correlation, Context &context) {
    TarrayD factors = columnDeviations(centred, rounding);
    if (correlation && std::count(factors.begin(), factors.end(), 0.0) > 0) {
        context.fail("Zero stdev in column");
        return {};
    }
    for (double &x : factors) x = correlation ? 1 / x : x > 0;
    scaleColumns(centred, factors);
    return factors;
}

TarrayDD correlationsWithScores(const TarrayDD &centred, const ComponentAnalysis &found, GroupMode groups) {
    TarrayDD result;
    TarrayD factors(found.numcomp());
    if (groups == GroupMode::Disregard) { // the covariances with the scores are V d
        result = found.V;
        std::transform(found.d.begin(), found.d.end(), factors.begin(),
                       [](double d) { return std::sqrt(d); });
    } else {
        result = product(transposed(centred), found.scores);
        factors = columnDeviations(found.scores, TarrayD(found.numcomp()));
        const double noise = 1e-12 * factors[1];
        for (double &x : factors) x = x > noise ? 1 / (x * (centred.rows() - 1)) : 0;
    }
    scaleColumns(result, factors);
    const TarrayD deviations = columnDeviations(centred, TarrayD(centred.columns()));
    for (int j = 1; j <= result.rows(); ++j)
        for (double &r : result[j]) r = deviations[j] > 0 ? r / deviations[j] : 0;
    return result;
}

ComponentIntervals declinedBootstrap(const std::string &analysis) {
    ComponentIntervals none;
    none.failure = "Bootstrapping not yet supported for " + analysis;
    none.declined = true;
    return none;
}

} // namespace

void makeSumsPositive(TarrayDD &V) {
    constexpr double undecided = 1e-4; // more than rounded coordinates leave of a sum of 0
    constexpr double larger = 1.0001;  // of elements of one size the first counts
    TarrayD sums(V.columns()), largest(V.columns()), signs(V.columns());
    for (int i = 1; i <= V.rows(); ++i)
        for (int k = 1; k <= V.columns(); ++k) {
            sums[k] += V[i][k];
            if (std::abs(V[i][k]) > larger * std::abs(largest[k])) largest[k] = V[i][k];
        }
    for (int k = 1; k <= V.columns(); ++k)
        signs[k] = (std::abs(sums[k]) > undecided ? sums[k] : largest[k]) < 0 ? -1 : 1;
    scaleColumns(V, signs);
}

TarrayDD componentScores(const TarrayDD &rows, const TarrayD &roundingErrors, Components &found) {
    constexpr double decomposition = 1e-28; // what it leaves of the largest variance
    const double leastVariance = decomposition * std::ranges::max(found.d);
    TarrayD errors(found.numcomp());
    for (int j = 1; j <= rows.columns(); ++j)
        for (int k = 1; k <= errors.size(); ++k) errors[k] += std::pow(found.V[j][k] * roundingErrors[j], 2);

    TarrayDD scores = product(rows, found.V);
    for (int k = 1; k <= errors.size(); ++k) {
        if (found.d[k] > errors[k] + leastVariance) continue;
        found.d[k] = 0;
        for (int i = 1; i <= scores.rows(); ++i) scores[i][k] = 0;
    }
    return scores;
}

Components findComponents(const TarrayDD &centred, Context &context) {
    const int rows = centred.rows(), numcomp = std::min(centred.columns(), rows - 1);
    TarrayD d;
    TarrayDD V;
    if (!svdright(centred, d, V, context)) return {};
    for (double &w : d) w = w * w / (rows - 1);
    eigsrt(d, V);
    d.resize(numcomp);
    if (total(d) == 0) {
        context.fail("Total variance is zero");
        return {};
    }
    if (numcomp < V.columns()) V = columnsFrom(V, 1, numcomp);
    makeSumsPositive(V);
    return {std::move(d), std::move(V)};
}

TarrayD percentages(const TarrayD &eigenvalues) {
    const double all = total(eigenvalues);
    TarrayD result = eigenvalues;
    for (double &x : result) x = 100 * x / all;
    return result;
}

ComponentAnalysis analyseComponents(TarrayDD data, View<const int> groupnums, int ngroups,
                                    const ComponentOptions &options, ClockRandom &random, Context &context) {
    const GroupMode groups = ngroups < 2 ? GroupMode::Disregard : options.groups;
    if (options.gaps == GapMode::Pairwise && hasMissing(data)) {
        ComponentAnalysis result = analysePairwise(data, groupnums, ngroups, groups, context);
        if (options.bootn > 0) result.intervals = declinedBootstrap("pairwise deletion");
        return result;
    }
    if (options.gaps != GapMode::Iterative)
        static_cast<void>(fillmissing(data)); // every column has a known value
    else if (!iterate_missing(data, options.correlation, context))
        return {};

    TarrayD rounding = roundingErrors(data, options.digits);
    ComponentAnalysis result;
    result.meanshape = columnMeans(data);
    const bool dataNeeded = groups != GroupMode::Disregard || options.bootn > 0;
    TarrayDD centred = dataNeeded ? data : std::exchange(data, {});
    centre(centred);
    TarrayD factors =
        prepare(centred, rounding, options.correlation && groups == GroupMode::Disregard, context);
    if (factors.empty()) return {};

    TarrayDD grouped;
    if (groups == GroupMode::Within) grouped = centredWithinGroups(data, groupnums, ngroups);
    if (groups == GroupMode::Between) {
        grouped = groupMeans(data, groupnums, ngroups);
        centre(grouped);
    }
    if (groups != GroupMode::Disregard) {
        factors = prepare(grouped, rounding, options.correlation, context);
        if (factors.empty()) return {};
        if (options.correlation)
            scaleColumns(centred, factors); // the scores are in the units of the components
    }

    static_cast<Components &>(result) =
        findComponents(groups == GroupMode::Disregard ? centred : grouped, context);
    if (result.d.empty()) return {};
    for (int j = 1; j <= rounding.size(); ++j) rounding[j] *= factors[j];
    result.scores = componentScores(centred, rounding, result);
    result.correlations = correlationsWithScores(centred, result, groups);
    if (options.bootn > 0 && groups != GroupMode::Disregard)
        result.intervals = declinedBootstrap("within- or between-group PCA");
    else if (options.bootn > 0)
        result.intervals = bootstrapComponents(data, result, options, random, context);
    return result;
}

} // namespace num
