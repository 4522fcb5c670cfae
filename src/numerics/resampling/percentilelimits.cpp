/*
 * Computes the two ranks in whole numbers, so that no rounding error moves a limit, and picks
 * their values from unsorted replicates.
 */
#include "numerics/resampling/percentilelimits.h"

#include "numerics/sorting.h"

#include <cmath>

namespace num {

LimitRanks limitRanks(int n, RankRule rule) {
    // 64 bits, as 975 times the count leaves the range of int above 2.2 million.
    const std::int64_t count = rule == RankRule::OfCountPlusOne ? n + 1 : n;
    const int lower = static_cast<int>(25 * count / 1000), upper = static_cast<int>(975 * count / 1000);
    return {std::max(1, rule == RankRule::InsideTails ? lower + 1 : lower), std::max(1, upper)};
}

Interval percentileLimits(MutableValues replicates, RankRule rule) {
    if (replicates.size() == 0) return {NAN, NAN};
    const auto [lower, upper] = limitRanks(replicates.size(), rule);
    return {select(lower, replicates), select(upper, replicates)};
}

} // namespace num
