// The 95% limits of n replicates: two of them, chosen by their ranks in ascending order.
#pragma once

#include "numerics/resampling/bootstrap.h"

namespace num {

// The rules differ by a rank at most, but that shows in printed limits: each analysis keeps to its own.
// All ranks are rounded down, and are at least 1.
enum class RankRule {
    OfCountPlusOne, // 0.025 (n + 1) and 0.975 (n + 1): 25 and 975 of 999, as in Davison and Hinkley (1997)
    OfCount,        // 0.025 n and 0.975 n: 25 and 975 of 1000
    InsideTails     // 0.025 n + 1 and 0.975 n: 26 and 975 of 1000, so that 25 lie outside at either end
};

struct LimitRanks {
    int lower, upper;
};
LimitRanks limitRanks(int n, RankRule rule);

// Changes the order of the replicates. NaN when there are none.
Interval percentileLimits(MutableValues replicates, RankRule rule);

} // namespace num
