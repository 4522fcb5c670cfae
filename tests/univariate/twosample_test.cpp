/*
 * Checks the two-sample tests by calling them on small samples and then through their window. Most
 * functions take the two samples and a Task, many also a number of random rounds; p values found
 * by permutation are compared with exact ones within the margin simulated. Several cases shift the
 * samples far from 0 or repeat values, because counting permutations depends on recognising equal
 * statistics despite rounding. The window tests type a sheet, choose the command and read each
 * tab, and also check refusals and the notes about unsuitable sample sizes.
 */
#include "harness/darv.h"
#include "univariate/samples/twosampletests.h"
#include "univariate/samples/twosampletexts.h"

#include <gtest/gtest.h>

using namespace univariate;

namespace {

using num::TarrayD;

const char *const command = "Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.)";

// The examples of R: sleep, and ?wilcox.test; and counts with many equal values.
const TarrayD sleep1{0.7, -1.6, -0.2, -1.2, -0.1, 3.4, 3.7, 0.8, 0, 2};
const TarrayD sleep2{1.9, 0.8, 1.1, 0.1, -0.1, 4.4, 5.5, 1.6, 4.6, 3.4};
const TarrayD depth1{0.80, 0.83, 1.89, 1.04, 1.45, 1.38, 1.91, 1.64, 0.73, 1.46};
const TarrayD depth2{1.15, 0.88, 0.90, 0.74, 1.21};
const TarrayD counts1{1, 1, 1, 2, 5}, counts2{1, 2, 2, 4, 9, 3};

// The error is largest at p = 0.5, where it is sqrt(0.25 / 9999) = 0.005.
constexpr double simulated = 0.015; // three standard errors of a p value from 9999 permutations

// R: t.test, qt; exact p values by going through combn.
TEST(TwoSample, Means) {
    num::Task work;
    const MeanTests test = testmeans(sleep1, sleep2, 9999, 9999, work);
    EXPECT_NEAR(test.sample1.interval.lower, -0.529780414, 1e-5);
    EXPECT_NEAR(test.sample2.interval.upper, 3.762322461, 1e-5);
    EXPECT_NEAR(test.parametric.lower, -0.203874032, 1e-6);
    EXPECT_NEAR(test.parametric.upper, 3.363874032, 1e-6);
    // The factor 0.9 arises because resampling 10 values gives a variance with divisor 10 instead
    // of 9. The limits are random, hence the wide margin.
    EXPECT_NEAR(test.bootstrap.lower, 0, 0.1); // 1.58 -+ 1.96 * 0.8491 * sqrt(0.9)
    EXPECT_NEAR(test.bootstrap.upper, 3.16, 0.1);
    EXPECT_NEAR(test.t.t, -1.860813, 1e-6);
    EXPECT_NEAR(test.t.p, 0.0791867142, 1e-7);
    EXPECT_NEAR(test.welch.p, 0.0793941402, 1e-7);
    EXPECT_NEAR(test.exactp.value(), 0.0814479638, 1e-10);
    EXPECT_NEAR(test.permutationp, *test.exactp, simulated);
    // 182 of the 462 ways to choose 5 of the 11 values. One random round is enough where only the
    // exact p is read.
    EXPECT_NEAR(testmeans(counts1, counts2, 1, 1, work).exactp.value(), 0.393939393939, 1e-10);

    // The same samples far from 0: rounding must not split equal differences.
    TarrayD far1 = sleep1, far2 = sleep2;
    // The same scale and shift for both samples change neither the order of the mean differences
    // nor the ratio of the variances, so the exact p values of the original samples must return.
    for (TarrayD *values : {&far1, &far2})
        for (double &value : *values) value = 0.1 * value + 1000;
    EXPECT_NEAR(testmeans(far1, far2, 1, 1, work).exactp.value(), 0.0814479638, 1e-10);
    EXPECT_NEAR(testvariances(far1, far2, 1, work).exactp.value(), 0.6259174262, 1e-10);
}

TEST(TwoSample, Variances) {
    num::Task work;
    const VarianceTests test = testvariances(sleep1, sleep2, 9999, work);
    // The larger variance is divided by the smaller, here that of sleep2 by that of sleep1.
    EXPECT_NEAR(test.f.f, 1.25259503558, 1e-9);
    EXPECT_NEAR(test.f.p, 0.742719939, 1e-7);
    EXPECT_NEAR(test.critical, 4.025994158, 1e-6);
    EXPECT_NEAR(test.exactp.value(), 0.6259174262, 1e-10);
    EXPECT_NEAR(test.permutationp, *test.exactp, simulated);
    EXPECT_NEAR(testvariances(counts1, counts2, 1, work).exactp.value(), 0.608225108225, 1e-10);
    // Sets of values equally far from their means have no variance and are left out, whatever the rounding.
    const VarianceTests equal =
        testvariances(TarrayD{1.1, 1.1, 1.1, 1.5}, TarrayD{7.6, 7.6, 7.3, 8.3}, 9999, work);
    // The deviations from the sample means are exchanged: five of them are -0.1, the others 0.3,
    // -0.4 and 0.6. Of the 70 ways to divide them, 10 put four equal ones together and are left
    // out; 40 of the other 60 are as extreme as the samples.
    EXPECT_NEAR(equal.exactp.value(), 0.666666666667, 1e-10);
    EXPECT_NEAR(equal.permutationp, *equal.exactp, simulated);
    // Far from 0, equal ratios differ by more.
    TarrayD far1{0.5, 0.3, 0.2}, far2{0.3, 0.5, 0.4, 0.4, 0.5};
    // Near 1e6 neighbouring doubles lie about 1.2e-10 apart, so deviations of about 0.1 keep only
    // some nine digits.
    for (TarrayD *values : {&far1, &far2})
        for (double &value : *values) value += 1e6;
    EXPECT_NEAR(testvariances(far1, far2, 1, work).exactp.value(), 26.0 / 55, 1e-10);
}

// R: the test written out after Fligner and Killeen.
TEST(TwoSample, CoefficientsOfVariation) {
    num::Task work;
    const VariationTest test = testvariation(depth1, depth2, 999, work);
    EXPECT_NEAR(test.cv1, 33.6033294, 1e-6);
    EXPECT_NEAR(test.cv2, 20.2158676, 1e-6);
    // The interval is only required to enclose the coefficient.
    EXPECT_LT(test.interval1.lower, test.cv1);
    EXPECT_GT(test.interval1.upper, test.cv1);
    EXPECT_NEAR(test.T, 1.17005038, 1e-5);
    EXPECT_NEAR(test.expectedT, 3.32061277, 1e-5);
    EXPECT_NEAR(test.z.value(), -1.32698219, 1e-5);
    EXPECT_NEAR(test.p, 0.184514575, 1e-5);
    // notpositive gives the number of the sample that has a value of 0 or less, as sleep1 does, so
    // swapping the samples must change it.
    EXPECT_EQ(testvariation(sleep1, depth1, 1, work).notpositive, 1);
    EXPECT_EQ(testvariation(depth1, sleep1, 1, work).notpositive, 2);
}

// R: wilcox.test, and combn where values are equal.
TEST(TwoSample, MannWhitney) {
    num::Task work;
    const MannWhitney test = mannwhit(depth1, depth2, 9999, work);
    // The smaller of the two counts: depth1 has rank sum 90, which gives 90 - 55 = 35 of the 50
    // pairs, and depth2 has the other 15.
    EXPECT_EQ(test.u, 15);
    EXPECT_NEAR(test.p, 0.244623605, 1e-6);
    EXPECT_NEAR(test.exactp.value(), 0.254412254412, 1e-10);
    EXPECT_NEAR(test.permutationp, *test.exactp, simulated);

    const MannWhitney tied = mannwhit(counts1, counts2, 9999, work);
    // An equal pair counts as a half: the three 1s give 1.5, the 2 gives 2 and the 5 gives 5.
    EXPECT_EQ(tied.u, 8.5);
    EXPECT_NEAR(tied.p, 0.257610407, 1e-6);
    EXPECT_NEAR(tied.exactp.value(), 0.259740259740, 1e-10);
    EXPECT_NEAR(tied.permutationp, *tied.exactp, simulated);
}

// R: Scholz and Stephens' formula with the cumulative distributions behind equal values, ks.test, chisq.test,
// and permutation p values by going through combn.
TEST(TwoSample, Distributions) {
    num::Task work;
    const AndersonDarling anderson = andersondarling(depth1, depth2, work);
    EXPECT_NEAR(anderson.a2, 1.341002331, 1e-8);
    EXPECT_NEAR(anderson.z, 0.504254924, 1e-8);
    // The number of permutations isn't an argument here, and the margin is three times as wide as
    // elsewhere.
    EXPECT_NEAR(anderson.permutationp, 0.216117, 3 * simulated);
    const AndersonDarling tied = andersondarling(counts1, counts2, work);
    EXPECT_NEAR(tied.a2, 1.201455026, 1e-8);
    EXPECT_NEAR(tied.permutationp, 0.294372, 3 * simulated);
    EXPECT_EQ(andersondarling(counts1, counts1, work).p, 1);
    const TarrayD odd{1, 3, 5, 7, 9, 11, 13, 15}, even{2, 4, 6, 8, 10, 12, 14, 16};
    // Samples that alternate are as evenly mixed as can be, so p must reach 1 here too.
    EXPECT_EQ(andersondarling(odd, even, work).p, 1);
    TarrayD steps(20), shifted(20);
    // Fills both arrays in one step: steps gets i, and shifted the same number plus 7.5.
    for (int i = 1; i <= 20; ++i) shifted[i] = (steps[i] = i) + 7.5;
    EXPECT_NEAR(andersondarling(steps, shifted, work).p, 0.00075, 0.0003); // 200,000 permutations

    const KolmogorovSmirnovTests kolmogorov = kolmogorovsmirnov(depth1, depth2, 9999, work);
    // The gap is widest at 1.21, where all of depth2 but only 4 of the 10 values of depth1 have
    // been passed.
    EXPECT_EQ(kolmogorov.d, 0.6);
    EXPECT_NEAR(kolmogorov.permutationp, 0.165834, simulated);
    EXPECT_NEAR(kolmogorovsmirnov(counts1, counts2, 9999, work).permutationp, 0.467532, simulated);

    // The median of all 15 values is 1.15. Above it lie 6 of 10 and 1 of 5; a value equal to it
    // counts with those below.
    EXPECT_NEAR(moodmedian(depth1, depth2).chi2, 2.142857143, 1e-8);
    EXPECT_NEAR(moodmedian(depth1, depth2).p, 0.143234908, 1e-7);
    EXPECT_EQ(moodmedian(TarrayD{1, 5, 5}, TarrayD{5, 5, 5}).p, 1); // nothing above the median
}

TEST(TwoSampleWindow, ShowsAllTests) {
    Darv darv;
    // The second column is shorter, with empty cells in between and rows that end early; only its
    // 5 numbers may count. The < in the name must come through unchanged in the copied text.
    darv.type(
        "depth <5\tB\n0.80\t1.15\n0.83\t0.88\n1.89\t0.90\n1.04\t\n1.45\t0.74\n1.38\t1.21\n1.91\t\n1.64\n"
        "0.73\n1.46\n");
    auto window = darv.choose("Univariate", command);
    window.tab("Mann-Whitney");
    EXPECT_EQ(
        window.copy().section("\r\n", 0, 7),
        "Tests for equal medians\r\n\r\ndepth <5\t\tB\r\nN:\t10\tN:\t5\r\nMean rank:\t9\tMean rank:\t6\r\n\r\n"
        "Mann-Whitn U :\t15\r\nz :\t-1.1635\tp (same med.):\t0.24462");
    for (const QString &tab : window.tabs()) {
        window.tab(tab);
        EXPECT_TRUE(window.copy().contains("N:\t10\tN:\t5\r\n")) << tab.toStdString();
    }

    // A recomputation works on the samples of the last run, whatever the sheet holds.
    darv.type("A\tB\n1\t1\n2\t2\n3\t3\n");
    window.tab("t test");
    window.press("Recompute");
    // 1.313 - 0.976 from the first sheet; the new sheet would give 0.
    EXPECT_TRUE(window.text().contains("Difference between means:\t0.337"));
    window.set("Bootstrap N:", "many");
    window.press("Recompute");
    EXPECT_EQ(darv.messages(), QStringList{"Invalid numerical value"});
}

TEST(TwoSampleWindow, RefusesOtherSelections) {
    Darv darv;
    const struct {
        const char *sheet, *message;
    } refused[] = {
        {"A\n1\n2\n3\n", "Two columns or groups not selected; selected: 1 column of numbers"},
        {"A\tB\tC\n1\t2\t3\n1\t2\t3\n1\t2\t3\n",
         "Two columns or groups not selected; selected: 3 columns of numbers"},
        {"G:Group\tA\nx\t1\ny\t2\nz\t3\n", "Two columns or groups not selected; selected: 3 groups"},
        {"G:Group\tA\nAA\t1\naa\t2\n",
         "Two columns or groups not selected; selected: 1 column of numbers, 1 Group column. AA and aa in column G "
         "count as one group: capitals make no difference"},
        {"A\tB\n1\t2\n1\t\n1\t3\n", "At least 3 values required for each sample"},
    };
    for (const auto &[sheet, message] : refused) {
        darv.type(sheet);
        EXPECT_FALSE(darv.choose("Univariate", command).isShown());
        // Each pass expects its own message alone, so those of earlier sheets may not be listed
        // again.
        EXPECT_EQ(darv.messages(), QStringList{message});
    }

    // Constant samples are shown with what can be said of them.
    darv.type("G:Group\tA\nx\t2\ny\t2\nx\t2\ny\t2\nx\t2\ny\t2\n");
    auto window = darv.choose("Univariate", command);
    EXPECT_TRUE(window.text().endsWith("Zero variance, can not perform tests\r\n"));
    window.tab("Epps-Singleton");
    EXPECT_TRUE(window.text().contains("undefined"));
}

// The levels that R gives: by dhyper, and for Epps and Singleton's test by simulated normal samples.
TEST(TwoSample, SaysWhatSizesATestDoesntSuit) {
    // Both tests share the type of moodtests, so one loop can call them. Size alone doesn't
    // decide: 9 and 3 get a notice while 8 and 3 don't, so a simple minimum size could not replace
    // the rule.
    const struct {
        decltype(&moodtests) test;
        std::vector<std::pair<int, int>> noted, silent;
    } cases[] = {
        {moodtests, {{9, 3}, {6, 7}, {18, 18}}, {{8, 3}, {6, 9}, {20, 20}}},
        {eppstest, {{4, 4}, {6, 15}, {15, 25}, {16, 40}}, {{14, 5}, {7, 24}, {39, 16}, {200, 500}}},
    };
    const auto sample = [](int n, int first) { // without ties
        Sample values{"x", TarrayD(n)};
        // 1009 is prime, so different factors below it leave different remainders. The first
        // sample uses 1 to 200 at most and the second 501 to 1000, hence no value occurs twice
        // within or between them.
        for (int i = 1; i <= n; ++i) values.values[i] = (first + i) * 197 % 1009;
        return values;
    };
    num::Task task;
    for (const auto &[test, noted, silent] : cases) {
        // True if the test returns a notice for samples of these sizes.
        const auto says = [&](const std::pair<int, int> &sizes) {
            return !test({sample(sizes.first, 0), sample(sizes.second, 500)}, {}, task).notice.isEmpty();
        };
        for (const auto &sizes : noted) EXPECT_TRUE(says(sizes)) << sizes.first << " " << sizes.second;
        for (const auto &sizes : silent) EXPECT_FALSE(says(sizes)) << sizes.first << " " << sizes.second;
    }
}

TEST(TwoSampleWindow, SaysItOnTheTabOfTheTest) {
    Darv darv;
    darv.type("A\tB\n1\t2\n5\t4\n3\t8\n");
    OpenWindow window = darv.choose("Univariate", command);
    // The first tab has nothing to note even for samples of 3.
    EXPECT_EQ(window.notes(), QStringList());
    window.tab("Mood median");
    EXPECT_EQ(window.notes(), QStringList("Mood median: p is often too small for so few values"));
    window.tab("Epps-Singleton");
    // The notes follow the tab shown: the one about Mood's test must be gone, not joined by a
    // second.
    EXPECT_EQ(window.notes(), QStringList("Epps-Singleton: p is too small for samples of these sizes"));
}

} // namespace
