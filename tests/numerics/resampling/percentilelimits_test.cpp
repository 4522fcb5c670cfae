/*
 * Checks which ranks serve as lower and upper percentile limits under each rule.
 */
#include "numerics/resampling/percentilelimits.h"

#include <gtest/gtest.h>

#include <cmath>

using enum num::RankRule;

TEST(PercentileLimits, EachRuleTakesItsRanks) {
    // For 999 values, 2.5% of n + 1 is 25, while 2.5% of n is 24.975, cut to 24. With one value
    // both limits are that value.
    const struct {
        num::RankRule rule;
        int n, lower, upper;
    } cases[] = {{OfCountPlusOne, 999, 25, 975},  {OfCount, 999, 24, 974},  {InsideTails, 999, 25, 974},
                 {OfCountPlusOne, 1000, 25, 975}, {OfCount, 1000, 25, 975}, {InsideTails, 1000, 26, 975},
                 {OfCountPlusOne, 1, 1, 1},       {OfCount, 1, 1, 1},       {InsideTails, 1, 1, 1}};
    for (const auto &c : cases) {
        num::TarrayD descending;
        // Each value equals its ascending rank, so a limit shows directly which rank was taken.
        for (int rank = c.n; rank >= 1; --rank) descending.push_back(rank);
        const num::Interval limits = num::percentileLimits(descending, c.rule);
        EXPECT_EQ(limits.lower, c.lower) << c.n;
        EXPECT_EQ(limits.upper, c.upper) << c.n;
    }
    EXPECT_TRUE(std::isnan(num::percentileLimits({}, OfCount).lower));
}
