#include "numerics/components/componentanalysis.h"

#include "numerics/matrix_matchers.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "testdata.h"

#include <gtest/gtest.h>

using namespace num;

namespace {

// R's data sets; expected values come from R's prcomp and svd.
TarrayDD iris() { return testMatrix("iris.txt", 4); }
TarrayDD arrests() { return testMatrix("usarrests.txt", 4); }
TarrayI species() { // 50 flowers of each
    TarrayI groups(150);
    for (int i = 1; i <= 150; ++i) groups[i] = (i + 49) / 50;
    return groups;
}

ComponentAnalysis analyse(const TarrayDD &data, const ComponentOptions &options, Context &context,
                          const TarrayI &groups = {}) {
    ClockRandom random(1);
    return analyseComponents(data, groups, groups.empty() ? 1 : 3, options, random, context);
}

ComponentAnalysis analyse(const TarrayDD &data, const ComponentOptions &options, const TarrayI &groups = {}) {
    Context context;
    const ComponentAnalysis result = analyse(data, options, context, groups);
    EXPECT_EQ(context.message(), "");
    return result;
}

std::string failure(const TarrayDD &data, const ComponentOptions &options, const TarrayI &groups = {}) {
    Context context;
    analyse(data, options, context, groups);
    return context.message();
}

TEST(ComponentAnalysis, VariancesAndCoefficients) {
    const ComponentAnalysis a = analyse(iris(), {});
    expectNear(a.d, {4.228241706, 0.2426707479, 0.07820950004, 0.02383509297}, 1e-9);
    expectNear(a.V,
               {{0.36138659179, 0.65658877129, -0.58202985131, 0.3154871929},
                {-0.08452251406, 0.73016143479, 0.59791083010, -0.3197231037},
                {0.85667060595, -0.17337266280, 0.07623607582, -0.4798389870},
                {0.35828919715, -0.07548101992, 0.54583143202, 0.7536574253}},
               1e-9);
    expectNear(a.scores[150], {1.390188862, -0.2826609380, 0.36290964809, -0.155038628230}, 1e-9);
    expectNear(percentages(a.d), {92.46187232, 5.306648311, 1.710260981, 0.5212183873}, 1e-6);

    const ComponentAnalysis b = analyse(arrests(), {.correlation = true});
    expectNear(b.d, {2.4802415791, 0.9897651525, 0.3565631806, 0.1734300877}, 1e-9);
    expectNear(b.scores[1], {0.9756604483, -1.1220012104, 0.4398036613, 0.1546965810}, 1e-9);
}

TEST(ComponentAnalysis, Groups) {
    const ComponentAnalysis between = analyse(iris(), {.groups = GroupMode::Between}, species());
    expectNear(between.d, {5.870002492, 0.0507295082}, 1e-9);
    expectNear(between.scores[150], {1.4045859855, -0.0383106857}, 1e-9);
    EXPECT_EQ(between.scores.rows(), 150);
    expectNear(analyse(iris(), {.correlation = true, .groups = GroupMode::Between}, species()).d,
               {3.66512271, 0.334877293}, 1e-8);

    expectNear(analyse(iris(), {.groups = GroupMode::Within}, species()).d,
               {0.4376120137, 0.085026486, 0.0546093694, 0.0220635404}, 1e-9);

    TarrayI partly = species(); // rows without a group don't shape the components
    partly[1] = partly[2] = partly[3] = 2147483647;
    const ComponentAnalysis within = analyse(iris(), {.groups = GroupMode::Within}, partly);
    expectNear(within.d, {0.4449899235, 0.0857960019, 0.0556128064, 0.0224472023}, 1e-9);
    EXPECT_EQ(within.scores.rows(), 150);
}

TEST(ComponentAnalysis, ScoresTakeTheDivisorsOfTheirComponents) {
    const auto lastScores = [](GroupMode groups) {
        return TarrayD(analyse(iris(), {.correlation = true, .groups = groups}, species()).scores[150]);
    };
    expectNear(lastScores(GroupMode::Within), {2.9889525239, 0.2391321052, 2.8777126771, 1.1654454577}, 1e-9);
    expectNear(lastScores(GroupMode::Between), {0.7917836057, 0.1636231064}, 1e-9);
}

TEST(ComponentAnalysis, MoreVariablesThanRows) {
    const TarrayDD data = scattered(12, 300);
    const ComponentAnalysis a = analyse(data, {.bootn = 40, .bootloadings = true});
    ASSERT_EQ(a.numcomp(), 11);
    TarrayDD centred = data; // all variance is in the components, which give the data back
    for (int j = 1; j <= 300; ++j)
        for (int i = 1; i <= 12; ++i) centred[i][j] -= a.meanshape[j];
    expectNear(product(a.scores, TarrayD(11, 1), a.V), centred, 1e-12);
    EXPECT_EQ(a.intervals.failure, "");
    EXPECT_EQ(a.intervals.bootloadlo.rows(), 300);
    EXPECT_EQ(analyse({{1, 2}, {2, 5}}, {}).numcomp(), 1);
}

TEST(ComponentAnalysis, MissingValues) {
    TarrayDD data = iris();
    const int cells[][2]{{1, 3}, {60, 1}, {60, 2}, {149, 4}};
    const auto expectFilled = [&](const ComponentOptions &options, const TarrayD &expected) {
        const ComponentAnalysis a = analyse(data, options);
        const TarrayDD filled = product(a.scores, TarrayD(4, 1), a.V); // back from the components
        for (int k = 0; k < 4; ++k) {
            const auto [i, j] = cells[k];

            EXPECT_NEAR(filled[i][j] + a.meanshape[j], expected[k + 1], 1e-6);
        }
    };
    for (const auto &[i, j] : cells) data[i][j] = missing;
    expectFilled({}, {3.77382550, 5.84765101, 3.05973154, 1.19194631});
    expectFilled({.gaps = GapMode::Iterative}, {1.41401850, 5.88531267, 2.99634613, 1.79923394});
}

TEST(ComponentAnalysis, ImputedValuesDoNotDependOnUnits) {
    TarrayDD percent = iris();
    percent[1][3] = percent[60][1] = percent[60][2] = percent[149][4] = missing;
    const TarrayDD expected = analyse(percent, {.gaps = GapMode::Iterative}).scores;
    for (const double unit : {1e4, 1e-4}) {
        TarrayDD data = percent;
        for (double &x : allValues(data))
            if (!isMissing(x)) x *= unit;
        TarrayDD scores = analyse(data, {.gaps = GapMode::Iterative}).scores;
        for (double &x : allValues(scores)) x /= unit;
        expectNear(scores, expected, 1e-9);
    }
}

TEST(ComponentAnalysis, ComponentsWithoutVarianceHaveNoScores) {
    const TarrayDD skulls = testMatrix("macaques.txt", 21); // three groups of three: 6 dimensions within
    const ComponentAnalysis within =
        analyse(skulls, {.groups = GroupMode::Within}, {1, 1, 1, 2, 2, 2, 3, 3, 3});
    ASSERT_EQ(within.numcomp(), 8);
    EXPECT_GT(within.d[6], 0.1);
    for (const int k : {7, 8}) {
        EXPECT_EQ(within.d[k], 0);
        EXPECT_EQ(within.scores.column(k), TarrayD(9));
    }

    TarrayDD unlikeUnits = iris();
    scaleColumns(unlikeUnits, {1e8, 1, 1, 1e-3});
    EXPECT_NEAR(1e6 * analyse(unlikeUnits, {}).d[4], 0.03610938034,
                1e-4); // what lm leaves of the last column
}

TEST(ComponentAnalysis, WhatRoundingLeavesIsNoComponentWhereTheDigitsAreKnown) {
    TarrayDD thirds{{0.1111111, 0.3333333}, {0.2222222, 0.6666667}, {0.01, 0.03}, {0.3333333, 1}};
    EXPECT_GT(analyse(thirds, {}).d[2], 0);
    EXPECT_EQ(analyse(thirds, {.digits = 7}).d[2], 0);
    thirds[3][1] = 0.01000003; // measured with more
    EXPECT_GT(analyse(thirds, {.digits = 6}).d[2], 0);
}

// Proportions: the coefficients' sum is 0 but for rounding.
TEST(ComponentAnalysis, DirectionsDoNotDependOnTheOrderOfRows) {
    TarrayDD proportions = iris();
    for (int i = 1; i <= 150; ++i)
        for (const double sum = total(proportions[i]); double &x : proportions[i]) x /= sum;
    const ComponentAnalysis found = analyse(proportions, {});
    for (int first = 2; first <= 10; ++first) {
        TarrayI order(150);
        for (int i = 1; i <= 150; ++i) order[i] = (i * first) % 151;
        expectNear(analyse(rowsInOrder(proportions, order), {}).V, found.V, 1e-9);
    }
}

TEST(ComponentAnalysis, ConstantDataHaveNoComponents) {
    TarrayDD constant = iris(); // its mean, taken the plain way, is not 0.1
    for (int i = 1; i <= 150; ++i) constant[i][2] = 0.1;
    EXPECT_EQ(failure(constant, {.correlation = true}), "Zero stdev in column");
    EXPECT_EQ(failure(constant, {}), "");

    TarrayDD withinGroups = iris();
    for (int i = 1; i <= 150; ++i) withinGroups[i][2] = 0.1 * species()[i];
    EXPECT_EQ(failure(withinGroups, {.correlation = true, .groups = GroupMode::Within}, species()),
              "Zero stdev in column");

    // Groups with the same means, but for rounding.
    const TarrayDD equalMeans{{0.1, 1}, {0.2, 2}, {0.3, 3}, {0.3, 3}, {0.1, 1}, {0.2, 2}, {0.2, 2}, {0.2, 2}};
    EXPECT_EQ(failure(equalMeans, {.groups = GroupMode::Between}, {1, 1, 1, 2, 2, 2, 3, 3}),
              "Total variance is zero");
    EXPECT_EQ(failure({{1, 2}, {1, 2}, {1, 2}}, {}), "Total variance is zero");
}

// The limits for 20,000 replicates in R.
TEST(ComponentAnalysis, BootstrapIntervals) {
    const auto expectIntervals = [](const TarrayDD &data, ComponentOptions options, const TarrayD &lo,
                                    const TarrayD &hi, const TarrayD &loadlo, const TarrayD &loadhi) {
        options.bootn = 2000;
        options.bootloadings = true;
        const ComponentIntervals found = analyse(data, options).intervals;
        expectNear(found.booteiglo, lo, 1.2);
        expectNear(found.booteighi, hi, 1.2);
        expectNear(found.bootloadlo.column(1), loadlo, 0.03);
        expectNear(found.bootloadhi.column(1), loadhi, 0.03);
        EXPECT_EQ(found.bootloadlo, analyse(data, options).intervals.bootloadlo); // whatever the threads do
    };
    expectIntervals(iris(), {}, {90.863, 4.081, 1.290, 0.375}, {93.882, 6.711, 2.178, 0.672},
                    {0.3297, -0.1186, 0.8475, 0.3424}, {0.3903, -0.0508, 0.8653, 0.3747});
    expectIntervals(arrests(), {.correlation = true}, {54.491, 17.882, 5.062, 2.335},
                    {72.002, 31.469, 12.170, 5.971}, {0.4777, 0.5422, -0.0298, 0.5022},
                    {0.6015, 0.6242, 0.4170, 0.5645});
}

// Few of nine skulls are drawn in a replicate, which then has as few dimensions.
TEST(ComponentAnalysis, BootstrapOfMoreVariablesThanRows) {
    const TarrayDD skulls = testMatrix("macaques.txt", 21);
    for (const bool bootloadings : {false, true}) {
        const auto found = analyse(skulls, {.bootn = 5000, .bootloadings = bootloadings}).intervals;
        expectNear(found.booteiglo, {18.5, 10.5, 1.36, 0, 0, 0, 0, 0}, 2);
        expectNear(found.booteighi, {76.5, 58.9, 26.0, 16.3, 7.54, 1.07, 0.30, 0}, 2);
        EXPECT_EQ(found.booteiglo[5], 0);
        EXPECT_EQ(found.booteighi[8], 0);
    }
}

// Measurements of size: replicates turned the other way must not put 0 into the intervals.
TEST(ComponentAnalysis, BootstrapKeepsTheDirectionOfSize) {
    TarrayDD sizes = scattered(60, 3);
    for (int i = 1; i <= 60; ++i)
        for (double &x : sizes[i]) x = 0.1 * x + i;
    for (bool correlation : {false, true}) {
        const ComponentIntervals found =
            analyse(sizes, {.correlation = correlation, .bootn = 200, .bootloadings = true}).intervals;
        expectNear(found.bootloadlo.column(1), {0.577, 0.577, 0.577}, 0.01);
    }
}

TEST(ComponentAnalysis, IntervalsOfPercentagesAreTheSameWithoutThoseOfLoadings) {
    const auto alone = analyse(iris(), {.bootn = 100}).intervals;
    const auto both = analyse(iris(), {.bootn = 100, .bootloadings = true}).intervals;
    for (int k = 1; k <= 4; ++k) {
        EXPECT_NEAR(alone.booteiglo[k], both.booteiglo[k], 1e-10);
        EXPECT_NEAR(alone.booteighi[k], both.booteighi[k], 1e-10);
    }
}

TEST(ComponentAnalysis, BootstrapOfTooLittle) {
    EXPECT_EQ(analyse({{1, 2}, {2, 5}}, {.bootn = 100}).intervals.failure,
              "Total variance is zero in bootstrap replicate");
    EXPECT_EQ(analyse({{1, 2}, {2, 5}}, {.correlation = true, .bootn = 100}).intervals.failure,
              "Zero stdev in column in bootstrap replicate");
    EXPECT_NE(analyse(iris(), {.bootn = 10'000'000, .bootloadings = true}).intervals.failure, "");
}

} // namespace
