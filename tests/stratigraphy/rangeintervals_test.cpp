/*
 * Checks confidence intervals for the true range of a taxon: first the functions, against
 * reference values and a simulation, then the two windows that show them. The extensions are
 * multiples of the observed range, to be added beyond its ends. gapInterval instead picks gaps
 * between levels by their rank, and leaves a bound empty if there is no such rank, which the
 * window shows as *.
 */
#include "harness/darv.h"
#include "stratigraphy/rangeintervals.h"

#include <gtest/gtest.h>

#include <random>

using namespace stratigraphy;

namespace {

// R: the closed form, and uniroot.
TEST(RangeIntervals, Extensions) {
    const struct {
        int H;
        double C, oneEnd, bothEnds;
    } cases[] = {{2, 0.8, 4, 6.31662479},
                 {2, 0.99, 99, 148.8325885},
                 {5, 0.99, 2.16227766, 2.707019269},
                 {1000, 0.8, 0.001612347398, 0.002252839798},
                 {1000000, 0.99, 4.605185395e-06, 5.295827187e-06}};
    for (const auto &c : cases) {
        // The values run from 4.6e-06 to 149, so the ratio is compared, which makes the tolerance
        // relative.
        EXPECT_NEAR(oneEndExtension(c.H, c.C) / c.oneEnd, 1, 1e-8) << c.H;
        EXPECT_NEAR(bothEndsExtension(c.H, c.C) / c.bothEnds, 1, 1e-8) << c.H;
    }
}

TEST(RangeIntervals, MissTheTrueEndsOnceInTwenty) {
    constexpr int H = 6, trials = 20000;
    const double one = oneEndExtension(H, 0.95), both = bothEndsExtension(H, 0.95);
    std::mt19937 random(1);
    double missedOne = 0, missedEither = 0;
    for (int trial = 0; trial < trials; ++trial) {
        std::array<double, H> levels;
        for (double &level : levels) level = random() / 4294967296.0;
        const auto [low, high] = std::ranges::minmax(levels);
        // The true range is 0 to 1, so the upper end is missed if the extended range stops short
        // of 1.
        missedOne += high + one * (high - low) < 1;
        missedEither += std::max(low, 1 - high) > both * (high - low);
    }
    // About 1000 of the 20000 trials should miss. Chance moves the rate by about 0.0015, well
    // within the tolerance.
    EXPECT_NEAR(missedOne / trials, 0.05, 0.005);
    EXPECT_NEAR(missedEither / trials, 0.05, 0.005);
}

// R: qbinom(0.025, N, C) and qbinom(0.975, N, C) + 1; 0 for a rank outside 1..N.
TEST(RangeIntervals, RanksOfGaps) {
    const struct {
        int N;
        double C;
        int lower, upper;
    } cases[] = {{5, 0.5, 0, 0},  {5, 0.95, 4, 0},       {10, 0.5, 2, 9},
                 {10, 0.8, 5, 0}, {1030, 0.5, 484, 547}, {5000, 0.95, 4719, 4781}};
    for (const auto &c : cases) {
        num::TarrayD levels;
        // The gaps are N down to 1, so the gap of rank k has size k: for N = 5 the levels are 15,
        // 10, 6, 3, 1, 0.
        for (int i = c.N; i >= 0; --i) levels.push_back(i * (i + 1) / 2);
        const GapInterval interval = gapInterval(levels, c.C);
        for (const auto &[bound, rank] :
             {std::pair(interval.lower, c.lower), std::pair(interval.upper, c.upper)}) {
            EXPECT_EQ(bound ? bound->rank : 0, rank) << c.N;
            EXPECT_EQ(bound ? bound->size : 0, rank) << c.N;
        }
    }
}

TEST(RangeIntervals, TypedValues) {
    Darv darv;
    OpenWindow window = darv.choose("Stratigraphy", "Range confidence interval");
    window.press("Compute");
    // These fit a range of 0 to 1 with 5 horizons: 2.1623 at 99% is the one-end value in the table
    // of Extensions.
    EXPECT_EQ(
        window.text().replace("\r\n", "|"),
        "Oldest occurrence|80% conf: (-0.49535, 0)|95% conf: (-1.1147, 0)|99% conf: (-2.1623, 0)||"
        "Youngest occurrence|80% conf: (1, 1.4953)|95% conf: (1, 2.1147)|99% conf: (1, 3.1623)||"
        "Total range:|80% conf: (-0.72069, 1.7207)|95% conf: (-1.4647, 2.4647)|99% conf: (-2.707, 3.707)|");
    window.set("Number of fossiliferous horizons:", "1");
    window.press("Compute");
    EXPECT_EQ(window.text(), "Invalid value for number of horizons\r\n");
}

TEST(RangeIntervals, DistributionFree) {
    Darv darv;
    darv.load("precip.txt");
    OpenWindow window = darv.choose("Stratigraphy", "Distrib. free range conf. interval");
    const QString table = window.copy();
    EXPECT_TRUE(table.contains(
        "C=0.5\tLower rank\t26\r\n\tUpper rank\t44\r\n\tLower bound\t0.2\r\n\tUpper bound\t0.8\r\n"));
    EXPECT_TRUE(table.endsWith(
        "C=0.95\tLower rank\t62\r\n\tUpper rank\t*\r\n\tLower bound\t2.1\r\n\tUpper bound\t*\r\n"));
    window.set("0.95", true);
    EXPECT_DOUBLE_EQ(window.graph().grobjects.back().y1, 67 + 2.1);
    // The upper bound is open here, so the box is drawn up to 1.5 times the lower one.
    EXPECT_DOUBLE_EQ(window.graph().grobjects.back().y2, 67 + 1.5 * 2.1);

    // A repeats 9 once, B repeats 1 once and 3 twice, which makes 4 gaps of 0. C has none, so it
    // is not named.
    darv.type("A\tB\tC\n1\t1\t1\n2\t1\t3\n4\t3\t6\n8\t3\t8\n9\t3\t9\n9\t5\t10\n\t9\t?\n");
    darv.choose("Stratigraphy", "Distrib. free range conf. interval");
    EXPECT_EQ(window.notes(),
              QStringList{"Repeated levels count as gaps of 0 (4 in A and B): list each level once"});
    darv.selectColumns({"C"});
    darv.choose("Stratigraphy", "Distrib. free range conf. interval");
    EXPECT_TRUE(window.notes().isEmpty());

    // The ? does not count, which leaves 5 levels, one too few.
    darv.type("A\n1\n2\n?\n4\n8\n9\n");
    darv.choose("Stratigraphy", "Distrib. free range conf. interval");
    EXPECT_EQ(darv.messages(), QStringList{"At least 6 levels must be given in each column"});
}

} // namespace
