#include "numerics/statistics/anosim.h"

#include <gtest/gtest.h>

using num::TarrayDD;

namespace {

TEST(Anosim, RanksDistancesBelowTheDiagonal) {
    TarrayDD dist{{9, 9, 9}, {5, 9, 9}, {5, 1, 9}};
    num::rankdist(dist);
    EXPECT_EQ(dist, (TarrayDD{{9, 9, 9}, {2.5, 9, 9}, {2.5, 1, 9}}));
}

TEST(Anosim, RoundingDoesNotBreakTies) {
    TarrayDD dist{{0, 0, 0, 0}, {0.2 - 0.1, 0, 0, 0}, {0.3 - 0.2, 1e-16, 0, 0}, {0, 0.1000001, 1e15, 0}};
    num::rankdist(dist);
    EXPECT_EQ(dist, (TarrayDD{{0, 0, 0, 0}, {3.5, 0, 0, 0}, {3.5, 1.5, 0, 0}, {1.5, 5, 6, 0}}));
}

TEST(Anosim, SeparatesPairsWithinAndBetweenGroups) {
    const TarrayDD ranks{{0, 0, 0, 0}, {1, 0, 0, 0}, {3, 4, 0, 0}, {5, 6, 2, 0}};
    const num::MeanRanks result = num::anosimr(ranks, {1, 1, 2, 2}, 2, 4, 21);
    EXPECT_EQ(result.rwmean, 1.5);
    EXPECT_EQ(result.rbmean, 4.5);
    EXPECT_EQ(num::anosimr(ranks, {1, 2, 3, 4}, 0, 6, 21).rwmean, 0);
}

} // namespace
