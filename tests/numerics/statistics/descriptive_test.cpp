#include "numerics/bitset.h"
#include "numerics/mtcars.h"
#include "numerics/statistics/descriptive.h"

#include <gtest/gtest.h>

#include <algorithm>

using num::missing;
using num::TarrayD;

namespace {

TEST(Descriptive, MatchesReferenceValues) {
    EXPECT_NEAR(num::mean(mpg), 20.090625, 1e-12);
    EXPECT_NEAR(num::total(mpg), 642.9, 1e-10);
    EXPECT_NEAR(num::variance(mpg), 36.3241028, 1e-7);
    EXPECT_NEAR(num::stdev(mpg), 6.0269481, 1e-7);
    EXPECT_NEAR(num::skewness(mpg), 0.67238, 5e-6);
    EXPECT_NEAR(num::kurtosis(mpg), -0.02201, 5e-6);
    EXPECT_NEAR(num::geomean(mpg), 19.25006, 5e-6);
    EXPECT_EQ(num::median(mpg), 19.2);
    EXPECT_NEAR(num::kurtosis(TarrayD{1, 2, 3}), 2.0 / 3 - 3, 1e-12);
}

TEST(Descriptive, SkipsMissingValues) {
    const TarrayD x{missing, 1, missing, 2, 3, 4}, y{7, 2, 1, 4, missing, 8};
    EXPECT_EQ(num::mean(x), 2.5);
    EXPECT_EQ(num::total(x), 10);
    EXPECT_NEAR(num::variance(x), 5.0 / 3, 1e-15);
    EXPECT_NEAR(num::covariance(x, y), 14.0 / 3, 1e-14); // of (1, 2), (2, 4), (4, 8)
}

TEST(Descriptive, EqualValuesHaveNoVariance) {
    for (double value : {0.1, 1e9 / 3, -7.7e-9}) {
        const TarrayD x(mpg.size(), value);
        EXPECT_EQ(num::mean(x), value);
        EXPECT_EQ(num::variance(x), 0);
        EXPECT_EQ(num::covariance(x, mpg), 0);
        EXPECT_EQ(num::skewness(x), 0);
        EXPECT_EQ(num::kurtosis(x), 0);
    }
}

TEST(Descriptive, WhatCannotBeComputedIsZero) {
    for (const TarrayD &x : {TarrayD{}, TarrayD{missing, missing}}) {
        EXPECT_EQ(num::mean(x), 0);
        EXPECT_EQ(num::total(x), 0);
        EXPECT_EQ(num::stdev(x), 0);
    }
    EXPECT_EQ(num::variance(TarrayD{5}), 0);
    EXPECT_EQ(num::skewness(TarrayD{1, 2}), 0);
    EXPECT_EQ(num::geomean(TarrayD{1, 0, 4}), 0);
    EXPECT_EQ(num::geomean(TarrayD{-1, 4}), 0);
    EXPECT_EQ(num::median(TarrayD{}), 0);
}

TEST(Descriptive, PercentilesFollowTheRankRule) {
    TarrayD sorted = mpg;
    std::sort(sorted.begin(), sorted.end());
    EXPECT_NEAR(num::percentile(sorted, 0.25), 15.275, 1e-12); // R: quantile(type = 6)
    EXPECT_NEAR(num::percentile(sorted, 0.75), 22.8, 1e-12);
    EXPECT_NEAR(num::percentile(sorted, 0.9), 30.4, 1e-12);

    const TarrayD two{3, 5}, six{1, 2, 3, 4, 5, 6};
    EXPECT_EQ(num::percentile(two, 0.25), 3);
    EXPECT_EQ(num::percentile(two, 0.75), 5);
    EXPECT_EQ(num::percentile(TarrayD{3}, 0.5), 3);
    EXPECT_EQ(num::nearestPercentile(six, 0.5), 4); // rank 3.5 is rounded to even
    EXPECT_EQ(num::nearestPercentile(two, 0.01), 3);
    EXPECT_EQ(num::nearestPercentile(two, 0.99), 5);
}

TEST(Descriptive, FillsMissingValuesByColumn) {
    num::TarrayDD a{{1, missing, 5}, {missing, missing, 6}, {3, missing, missing}};
    EXPECT_EQ(num::fillmissing(a), 2);
    EXPECT_EQ(a, (num::TarrayDD{{1, missing, 5}, {2, missing, 6}, {3, missing, 5.5}}));
    num::TarrayDD complete{{1, 2}};
    EXPECT_EQ(num::fillmissing(complete), 0);
}

TEST(BitSet, HoldsTheNumbersTo4095) {
    num::setofbyte16 s;
    for (int k : {0, 255, 256, 4095}) {
        EXPECT_FALSE(num::inbitset(k, s));
        EXPECT_TRUE(num::addbitset(s, k));
        EXPECT_TRUE(num::inbitset(k, s));
    }
    for (int k : {-1, 4096}) {
        EXPECT_FALSE(num::addbitset(s, k));
        EXPECT_FALSE(num::inbitset(k, s));
    }
    num::clearbitset(s);
    EXPECT_TRUE(s.none());
}

} // namespace
