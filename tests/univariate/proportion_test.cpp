/*
 * Checks the test of a single proportion first by calling testProportion and then through its
 * window, where the same input, 0.3 of 40, must appear as the same numbers in rounded form.
 */
#include "harness/darv.h"
#include "univariate/counts/proportion.h"

#include <gtest/gtest.h>

using namespace univariate;

namespace {

// R: binom.test and the normal approximation without continuity correction.
TEST(Proportion, IntervalsAndTest) {
    const ProportionTest test = testProportion(0.3, 40, 0.5);
    EXPECT_NEAR(test.exact.lower, 0.1656272, 1e-6);
    EXPECT_NEAR(test.exact.upper, 0.4653163, 1e-6);
    EXPECT_NEAR(test.normal.lower, 0.1579845, 1e-6);
    // z takes its standard error from the hypothetical proportion, -0.2 / sqrt(0.25 / 40), whereas
    // the normal interval takes it from the observed one.
    EXPECT_NEAR(test.z, -2.529822, 1e-6);
    EXPECT_NEAR(test.p, 0.01141204, 1e-7);

    // With no or only successes the outer limit is exactly 0 or 1, hence the exact comparison.
    EXPECT_EQ(testProportion(0, 10, 0.5).exact.lower, 0);
    EXPECT_NEAR(testProportion(0, 10, 0.5).exact.upper, 0.3084971, 1e-6);
    EXPECT_EQ(testProportion(1, 10, 0.5).exact.upper, 1);
}

TEST(Proportion, Window) {
    Darv darv;
    OpenWindow window = darv.choose("Univariate", "Single proportion test");
    window.set("Observed proportion:", "0.3");
    window.set("Total sample size N:", "40");
    window.press("Compute");
    EXPECT_EQ(window.copy(),
              "Observed proportion:\t0.3\r\nN :\t40\r\n95% conf. interval (exact):\t(0.1656 0.4653)\r\n"
              "95% conf. interval (normal):\t(0.158 0.442)\r\n\r\nHypothetical proportion:\t0.5\r\n\r\n"
              "Z :\t-2.5298\r\np (same):\t0.011412\r\n\r\n");

    // A hypothetical proportion of 1 has no variance to divide by. The refusal replaces the
    // results in the window, and no message may appear besides.
    window.set("Hypothetical proportion:", "1");
    window.press("Compute");
    EXPECT_EQ(window.text(), "Invalid value for hypothetical proportion\r\n");
    EXPECT_EQ(darv.messages(), QStringList{});
}

} // namespace
