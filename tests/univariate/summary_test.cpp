/*
 * Checks the summary statistics and their bootstrap limits, first by calling summarize and then
 * through the window. The numerical tests share one small set of counts and compare three types of
 * limits drawn from the same values. The expected limits depend on the exact sequence of random
 * draws, so a change in the generator or in the order of drawing shifts them. The window tests
 * type a sheet, open the window from the menu and read its table as text, including what remains
 * after an input is refused.
 */
#include "harness/darv.h"
#include "univariate/summary.h"

#include <gtest/gtest.h>

using namespace univariate;

namespace {

constexpr double counts[] = {12, 3, 5, 3, 4, 4, 9, 3, 4, 4, 21, 1};

// Uses a new Task and 999 rounds on each call, so that the types of limits can be compared with
// one another on the same draws.
Summary summaryOfCounts(BootstrapType type) {
    num::Task task;
    num::TarrayD values;
    for (double value : counts) values.push_back(value);
    return summarize({{"Counts", values}}, {999, type}, task).front();
}

// R: mean, sd, var, quantile(type = 6), G1 and G2, and the bootstrap written out after Efron on the draws of
// the same generator.
TEST(Summary, StatisticsAndLimits) {
    // Pointers to members let one loop check every estimate in all three summaries.
    const struct {
        Estimate Summary::*estimate;
        double value, lower, upper, bcaLower, bcaUpper;
    } expected[] = {
        {&Summary::sum, 73, 41, 117, 46, 128},
        {&Summary::mean, 6.083333333, 3.416666667, 9.75, 3.833333333, 10.66666667},
        {&Summary::stdev, 5.550730228, 1.240112409, 8.035432896, 2.574643253, 9.33712044},
        {&Summary::stderror, 1.602357803, 0.3579896173, 2.319629673, 0.7368373585, 2.695394501},
        {&Summary::variance, 30.81060606, 1.537878788, 64.56818182, 6.515151515, 87.18181818},
        {&Summary::median, 4, 3, 7, 3, 8},
        {&Summary::percentile25, 3, 1.5, 4, 1, 4},
        {&Summary::percentile75, 8, 4, 18.75, 4, 21},
        {&Summary::skewness, 2.101341244, -0.5492441952, 3.225207612, 1.087888937, 3.38178879},
        {&Summary::kurtosis, 4.56887015, -1.6401830995, 10.90105273, -0.4144592371, 11.53356632},
        {&Summary::geomean, 4.548324048, 2.977737127, 7.001979292, 3.022202668, 7.068419624},
        {&Summary::cv, 91.24488046, 36.59643267, 110.6734145, 59.46177821, 128.1415543},
    };
    const Summary percentile = summaryOfCounts(BootstrapType::Percentile);
    const Summary bca = summaryOfCounts(BootstrapType::BCa);
    const Summary simple = summaryOfCounts(BootstrapType::Simple);
    for (std::size_t i = 0; i < std::size(expected); ++i) {
        SCOPED_TRACE(i);
        const auto &[estimate, value, lower, upper, bcaLower, bcaUpper] = expected[i];
        // Relative for large limits and absolute near 0: an upper limit of 117 allows 1.18e-6.
        const double tolerance = 1e-8 * (1 + std::abs(upper));
        EXPECT_NEAR((percentile.*estimate).value, value, tolerance);
        EXPECT_NEAR((percentile.*estimate).lower, lower, tolerance);
        EXPECT_NEAR((percentile.*estimate).upper, upper, tolerance);
        EXPECT_NEAR((bca.*estimate).lower, bcaLower, tolerance);
        EXPECT_NEAR((bca.*estimate).upper, bcaUpper, tolerance);
        // The simple limits mirror the percentile limits about the value: for the mean, 2 * 6.083
        // - 9.75 = 2.417 is the lower one. The standard error is mirrored as a variance before the
        // root is taken, so it is checked after the loop.
        if (estimate == &Summary::stderror) continue;
        EXPECT_NEAR((simple.*estimate).lower, 2 * value - upper, 2 * tolerance);
        EXPECT_NEAR((simple.*estimate).upper, 2 * value - lower, 2 * tolerance);
    }
    // 2 * 30.81 - 64.57 is negative and has no root, so the limit stops at 0.
    EXPECT_EQ(simple.stderror.lower, 0); // twice the variance is less than its upper percentile
    EXPECT_NEAR(simple.stderror.upper, std::sqrt((2 * 30.81060606 - 1.537878788) / 12), 1e-8);
}

TEST(Summary, OneValueIsItsOwnLimits) {
    num::Task task;
    const Summary one = summarize({{"", {7}}}, {99, BootstrapType::BCa}, task).front();
    // Every resample of a single 7 is the same, which leaves BCa no spread to correct with. The
    // limits must still be 7, to within rounding.
    for (const auto estimate : {&Summary::sum, &Summary::mean, &Summary::median, &Summary::geomean}) {
        EXPECT_NEAR((one.*estimate).lower, 7, 1e-12);
        EXPECT_NEAR((one.*estimate).upper, 7, 1e-12);
    }
    EXPECT_EQ(one.cv.lower, 0);
}

TEST(SummaryWindow, ShowsColumnsAndLimits) {
    Darv darv;
    darv.type("Length\tZeros\tNotes:String\n5\t0\ta\n\t0\tb\n4\t0\tc\n3.5\t0\td\n");
    auto window = darv.choose("Univariate", "Summary statistics");
    // The empty cell is skipped, not read as 0, so Length has N 3 beside 4 zeros. The String
    // column gets no place in the table.
    EXPECT_EQ(window.copy().section("\r\n", 0, 3), "\tLength\tZeros\r\nN\t3\t4\r\nMin\t3.5\t0\r\nMax\t5\t0");
    EXPECT_EQ(window.cell("Std. error", "Length"), "0.4409586");
    EXPECT_EQ(window.cell("Geom. mean", "Zeros"), "0");
    // The coefficient of variation divides by the mean, which is 0 here.
    EXPECT_EQ(window.cell("Coeff. var", "Zeros"), "NA");

    // The option takes effect at once, without Recompute. Statistics without limits, such as Min,
    // keep empty cells so that the columns stay aligned.
    window.set("Bootstrap", true);
    EXPECT_EQ(window.copy().section("\r\n", 0, 2),
              "\tLength\tLower conf.\tUpper conf.\tZeros\tLower conf.\tUpper conf.\r\nN\t3\t3\t3\t4\t4\t4\r\n"
              "Min\t3.5\t\t\t0\t\t");
    // A refused number must leave the old table in place and give exactly one message.
    window.set("Bootstrap N:", "0");
    const QString before = window.copy();
    window.press("Recompute");
    EXPECT_EQ(window.copy(), before);
    EXPECT_EQ(darv.messages(), QStringList{"Invalid numerical value"});
    window.set("Bootstrap", false);
    EXPECT_EQ(window.copy().section("\r\n", 0, 0), "\tLength\tZeros");
    EXPECT_FALSE(window.isEnabled("Bootstrap type:")); // no result depends on it
}

TEST(SummaryWindow, SplitsOneColumnByItsGroups) {
    Darv darv;
    darv.type("Site:Group\tLength\nSouth\t1\nNorth\t7\nSouth\t2\n?\t100\nEast\t\n");
    auto window = darv.choose("Univariate", "Summary statistics");
    // The 100 has no group, as ? marks a missing one, and East has no value, so neither gets a
    // column. Groups come in the order of the sheet, not of the alphabet.
    EXPECT_EQ(window.copy().section("\r\n", 0, 2), "\tSouth\tNorth\r\nN\t2\t1\r\nMin\t1\t7");

    darv.selectColumns({"Length"});
    darv.choose("Univariate", "Summary statistics");
    // Without the group column all four numbers count, including the 100 that had no group.
    EXPECT_EQ(window.copy().section("\r\n", 0, 1), "\tAll\r\nN\t4");

    darv.selectColumns({"Site"});
    darv.choose("Univariate", "Summary statistics");
    darv.type("Site:Group\tLength\n?\t1\n?\t2\n");
    darv.choose("Univariate", "Summary statistics");
    EXPECT_EQ(darv.messages(),
              (QStringList{"No data columns selected; selected: 1 Group column", "No values in any group"}));
    // Neither refused run may touch the window, which still shows the last successful one.
    EXPECT_EQ(window.cell("N", "All"), "4");
}

} // namespace
