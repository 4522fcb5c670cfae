#include "numerics/statistics/twosample.h"

#include "numerics/mtcars.h"
#include "numerics/resampling/blocks.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

#include <gtest/gtest.h>

#include <cmath>

using num::Context;
using num::Random;
using num::TarrayD;

namespace {

// R's data set sleep: extra hours with two drugs.
const TarrayD first{0.7, -1.6, -0.2, -1.2, -0.1, 3.4, 3.7, 0.8, 0.0, 2.0};
const TarrayD second{1.9, 0.8, 1.1, 0.1, -0.1, 4.4, 5.5, 1.6, 4.6, 3.4};

TEST(TwoSample, ParametricTestsMatchReferenceValues) {
    const double var1 = num::variance(first), var2 = num::variance(second);
    const num::TTest student = num::ttest(10, 10, var1, var2, num::mean(first), num::mean(second));
    EXPECT_NEAR(student.t, -1.8608134675, 1e-9);
    EXPECT_EQ(student.df, 18);
    EXPECT_NEAR(student.p, 0.0791867142, 1e-8);

    const num::TTest welch = num::tutest(10, 10, var1, var2, num::mean(first), num::mean(second));
    EXPECT_NEAR(welch.t, -1.8608134675, 1e-9);
    EXPECT_NEAR(welch.df, 17.7764735162, 1e-9);
    EXPECT_NEAR(welch.p, 0.0793941402, 1e-8);

    for (const num::FTest &f : {num::ftest(10, 10, var1, var2), num::ftest(10, 10, var2, var1)}) {
        EXPECT_NEAR(f.f, 1.252595036, 1e-9);
        EXPECT_NEAR(f.p, 0.742719932, 1e-9);
    }
    const num::FTest unequal = num::ftest(5, 12, 2, 9);
    EXPECT_EQ(unequal.df1, 11);
    EXPECT_EQ(unequal.df2, 4);
    EXPECT_NEAR(unequal.p, 0.159202743943, 1e-9);
    EXPECT_EQ(num::ftest(8, 8, 2, 2).f, 1);
    EXPECT_NEAR(num::ftest(8, 8, 2, 2).p, 1, 1e-9);
    EXPECT_EQ(num::ftest(8, 8, 0, 2).p, 0);
}

TEST(TwoSample, PermutationAgreesWithEnumeration) { // expected: all divisions, counted in R
    Random random;
    Context context;
    const TarrayD x{0.1, 0.4, 0.5, 0.5}, y{0.3, 0.7, 0.8, 0.9};
    const double difference = std::abs(num::mean(x) - num::mean(y));
    EXPECT_NEAR(num::ttestperm(x, y, difference, 99999, random, context), 0.1428571, 0.005);
    const num::FTest f = num::ftest(4, 4, num::variance(x), num::variance(y));
    EXPECT_NEAR(num::ftestperm(x, y, f.f, 99999, random, context), 0.6857143, 0.006);
}

TEST(TwoSample, VariancePermutationKeepsItsLevelForSkewedSamples) { // centred on the means it rejects 17%
    Random random;
    Context context;
    int rejected = 0;
    for (int trial = 0; trial < 500; ++trial) {
        TarrayD x(10), y(10);
        for (double &value : x) value = std::exp(random.gasdev());
        for (double &value : y) value = std::exp(random.gasdev()) + 5;
        const double f = num::ftest(10, 10, num::variance(x), num::variance(y)).f;
        rejected += num::ftestperm(x, y, f, 99, random, context) <= 0.05;
    }
    EXPECT_LT(rejected, 45);
}

TEST(TwoSample, PermutationCountsRoundedTies) {
    Random random;
    Context context;
    // Every division of these has the same difference of means, apart from rounding.
    const TarrayD x{0.1}, y{0.3};
    EXPECT_EQ(num::ttestperm(x, y, std::abs(0.1 - 0.3) + 1e-16, 99, random, context), 1);
    EXPECT_EQ(num::ftestperm(TarrayD{1, 1}, TarrayD{1, 1}, 1, 99, random, context), 1);
    EXPECT_TRUE(std::isnan(num::ttestperm(x, y, std::nan(""), 99, random, context)));
}

TEST(TwoSample, KolmogorovSmirnovStepsOverTies) {
    const auto test = [](TarrayD x, TarrayD y) { return num::kstwo(x, y); };
    const num::KolmogorovSmirnov ks = test(TarrayD(mpg.head(16)), TarrayD(num::Values(mpg.begin() + 16, 16)));
    EXPECT_NEAR(ks.d, 0.375, 1e-15); // R: ks.test
    EXPECT_EQ(test({1, 1, 1, 2}, {1, 2, 2, 2}).d, 0.5);
    EXPECT_EQ(test({1, 1, 2}, {1, 2}).d, 1.0 / 6);
    EXPECT_EQ(test({3, 1, 2}, {2, 3, 1}).d, 0);
    EXPECT_EQ(test({3, 1, 2}, {2, 3, 1}).p, 1);
}

TEST(Repetition, UndefinedStatisticsAreLeftOut) {
    num::RepetitionCount count(2, 1e-14);
    for (double statistic : {1.0, 2 - 1e-15, 3.0, std::nan("")}) count.add(statistic);
    EXPECT_EQ(count.p(), 3.0 / 4);
    EXPECT_TRUE(std::isnan(num::RepetitionCount(std::nan(""), 0).p()));
}

TEST(Repetition, StopsWhenAsked) {
    struct Stopping : Context {
        bool stopAsked() const override { return true; }
    } context;
    const auto nothing = [](auto &&...) {};
    EXPECT_FALSE(num::repeatInParallel(1000000000, 0, context, nothing, nothing));
    EXPECT_TRUE(std::isnan(num::permutationp(1000000000, 0, 0, context, [] { return 1.0; })));
}

TEST(Repetition, ParallelDrawsComeInOrder) {
    Context context;
    Random random, expected;
    TarrayD drawn(5000);
    EXPECT_TRUE(num::repeatInParallel(
        drawn.size(), 0.0, context, [&](double &sample) { sample = random.ran1(); },
        [&](int k, double &sample) { drawn[k] = sample; }));
    for (double value : drawn) ASSERT_EQ(value, expected.ran1());
}

TEST(Repetition, BlocksOfShufflesGiveTheOrdersOfASingleThread) {
    Context context;
    Random random, expected;
    num::TarrayI items{1, 2, 2, 3, 4, 5, 6};
    num::Vector<num::TarrayI> orders(777);
    EXPECT_TRUE(num::everyShuffle(items, orders.size(), 3, random, context,
                                  [&](int k, const num::TarrayI &order) { orders[k] = order; }));
    for (const num::TarrayI &order : orders) {
        num::shuffle(items, expected, 3);
        ASSERT_EQ(order, items);
    }
    EXPECT_EQ(random.ran1(), expected.ran1());
}

} // namespace
