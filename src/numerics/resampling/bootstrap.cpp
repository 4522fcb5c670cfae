/*
 * Reads confidence limits off the replicates by rank, so there must be at least one, and their
 * order matters. simpleInterval starts from what percentileInterval finds; bcaInterval shifts the
 * ranks by the bias it sees in the replicates and by the acceleration, which bcavalue computes
 * beforehand.
 */
#include "numerics/resampling/bootstrap.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"
#include "numerics/resampling/percentilelimits.h"
#include "numerics/rounding.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace num {

Interval percentileInterval(Values replicates) {
    const auto [lower, upper] = limitRanks(replicates.size(), RankRule::OfCountPlusOne);
    return {replicates[lower], replicates[upper]};
}

Interval simpleInterval(double statistic, Values replicates) {
    const Interval percentiles = percentileInterval(replicates);
    // The upper percentile gives the lower limit: a statistic of 10 with percentiles 8 and 15 gets
    // 5 to 12.
    return {2 * statistic - percentiles.upper, 2 * statistic - percentiles.lower};
}

Interval bcaInterval(double statistic, Values replicates, double acceleration) {
    constexpr double undefined = std::numeric_limits<double>::quiet_NaN();
    if (std::isnan(statistic) || std::isnan(acceleration)) return {undefined, undefined};

    // Replicates equal to the statistic, which are many for counts, stand half below it.
    const int n = replicates.size();
    const double spread = percentile(replicates, 0.75) - percentile(replicates, 0.25);
    const double error = 1e-14 * (std::abs(statistic) + spread);
    const auto below = std::lower_bound(replicates.begin(), replicates.end(), statistic - error);
    const auto notAbove = std::upper_bound(below, replicates.end(), statistic + error);
    const double rank = (double(below - replicates.begin()) + double(notAbove - replicates.begin())) / 2;
    // With 400 of 999 replicates below and 100 equal, the rank is 450 and z0 belongs to 0.45.
    const double z0 = invnorm(rank / (n + 1));

    const auto limit = [&](double z) {
        const double corrected = z0 + (z0 + z) / (1 - acceleration * (z0 + z));
        // Without bias and acceleration, corrected is z itself; strong corrections could lead past
        // either end.
        return replicates[std::clamp(toInt((n + 1) * alnorm(corrected, false)), 1, n)];
    };
    return {limit(-1.959964), limit(1.959964)};
}

double bcavalue(Values jackknife) {
    const double average = mean(jackknife);
    double squares = 0, cubes = 0;
    for (double value : jackknife) {
        const double d = average - value;
        squares += d * d;
        cubes += d * d * d;
    }
    // Equal values would give 0 / 0. For 1, 2 and 6 the sums are 14 and -18, which makes about
    // -0.057.
    return squares == 0 ? 0 : cubes / (6 * std::pow(squares, 1.5));
}

} // namespace num
