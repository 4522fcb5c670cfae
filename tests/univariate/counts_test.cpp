// Expected values from R: chisq.test, fisher.test, mantelhaen.test.
#include "univariate/counts/contingency.h"
#include "univariate/counts/fisherexact.h"
#include "univariate/counts/fourfold.h"
#include "univariate/examples.h"

using namespace univariate;

namespace {

using num::TarrayD;
using num::TarrayDD;

// 96 counts in 4 rows and 4 columns, used by the chi-square test and by Fisher's test, so a change
// here alters expected values in both.
const TarrayDD job{{1, 3, 10, 6}, {2, 3, 10, 7}, {1, 6, 14, 12}, {0, 1, 9, 11}};

TEST(Contingency, Independence) {
    num::Task task;
    const CountTable table(job);
    const ChiSquareTest test = table.testIndependence(9999, task);
    EXPECT_TRUE(
        agree({test.chi2, test.p, test.cramersV}, {5.965515, 0.7433647, std::sqrt(5.965515 / 3 / 96)}));
    EXPECT_NEAR(test.simulatedp, 0.7705, 0.025);
    // Row 2 has 22 counts and column 1 has 4, so 22 * 4 / 96 = 0.9166667 is expected where 2 were
    // found. Standardized divides the difference by the root of that; adjusted divides further by
    // the root of (1 - 22 / 96) * (1 - 4 / 96).
    EXPECT_TRUE(
        agree({table.residual(2, 1, ResidualKind::adjusted), table.residual(2, 1, ResidualKind::standardized),
               table.residual(2, 1, ResidualKind::expected)},
              {1.316491, 1.131505, 0.9166667}));

    // The counts exceed 32 bits, and the row with 0.9 must count as empty: df is 1, not 2. With
    // 2e9 expected in each of the four other cells, chi2 is 4 * 1e18 / 2e9 = 2e9. The empty row
    // stops only the simulation.
    const ChiSquareTest huge = CountTable({{3e9, 1e9}, {0, 0.9}, {1e9, 3e9}}).testIndependence(9, task);
    EXPECT_TRUE(agree({huge.chi2, double(huge.df), huge.simulatedp}, {2e9, 1, undefined}));
    EXPECT_STREQ(huge.complaint, "Error in Monte Carlo: zero row total");
}

TEST(Contingency, ClassesThatAreNotExpectedDoNotCount) {
    num::Task task;
    const ChiSquareTest test = testAgainstExpected(TarrayD{12, 40, 5, 3}, TarrayD{8, 0, 6, 6}, 9999, task);
    // The 40 counts of the class with 0 expected are left out: 16 / 8 + 1 / 6 + 9 / 6 = 3.666667.
    // Three classes leave 2 degrees of freedom, for which p is exp(-chi2 / 2).
    EXPECT_TRUE(agree({test.chi2, test.p}, {3.666667, std::exp(-3.666667 / 2)}));
    EXPECT_NEAR(test.simulatedp, 0.1944, 0.025);
    // A single class leaves no degree of freedom, hence no p.
    EXPECT_TRUE(std::isnan(testAgainstExpected(TarrayD{3}, TarrayD{4}, 9, task).p));
}

TEST(FisherExact, Values) {
    TarrayDD wide(2, 30); // its paths are too many for 32 bits; counted by the numbers of each kind of column
    for (int j = 1; j <= 30; ++j) {
        // Gives 4, 6, 10, 6 and 4 columns with 0, 1, 2, 3 and 4 in the first row. Each column adds
        // up to 4 and each row to 60.
        wide[1][j] = (j > 4) + (j > 10) + (j > 20) + (j > 26);
        wide[2][j] = 4 - wide[1][j];
    }
    // p adds up the tables that are no more probable than the one found. For the first case these
    // are 16, 16, 1 and 1 of 70, hence 34 / 70. A row of zeros must not disturb the count, and
    // with only one row left p is 1.
    const std::pair<TarrayDD, double> cases[] = {
        {{{3, 1}, {1, 3}}, 34.0 / 70},
        {{{1, 0, 9}, {0, 0, 0}, {11, 0, 3}}, 0.0027594},
        {job, 0.7826849},
        {{{9, 2, 0, 1, 4}, {0, 7, 3, 1, 0}, {1, 0, 8, 6, 2}}, 1.661543e-07},
        {{{2, 5}, {0, 0}}, 1},
        {wide, 0.019726},
    };
    num::Task task;
    for (const auto &[table, p] : cases) EXPECT_TRUE(agree({fexact(table, task).p}, {p}));
}

TEST(FisherExact, Refusals) {
    // The second and the last table differ by one count: a total of 121 is refused as too large,
    // while 120 gets past that check.
    const std::pair<TarrayDD, const char *> cases[] = {
        {TarrayDD(2, 2), "Exact: All elements of table are zero"},
        {{{100, 1}, {10, 10}}, "Table too large for Fisher´s exact test"},
        {{{1}, {2}}, "Exact: NCOL must be greater than 1"},
        {{{1, 2}}, "Exact: NROW must be greater than 1"},
        {{{100, 0}, {10, 10}}, "Fisher exact test timed out after 60 seconds"},
    };
    num::Task task;
    for (const auto &[table, complaint] : cases) EXPECT_STREQ(fexact(table, task, {}).complaint, complaint);
}

TEST(Fourfold, Strata) { // UCBAdmissions, and a stratum of one
    // A stratum with a total of 1 has no variance, as the formula divides by the total less 1. It
    // must add nothing instead of making the result undefined.
    const MantelHaenszel test = testStrata({{512, 313, 89, 19},
                                            {353, 207, 17, 8},
                                            {120, 205, 202, 391},
                                            {138, 279, 131, 244},
                                            {53, 138, 94, 299},
                                            {22, 351, 24, 317},
                                            {1, 0, 0, 0}});
    EXPECT_TRUE(agree({test.chi2, test.p, test.oddsRatio}, {1.426946, 0.2322635, 0.9046968}));
    // 0.05 is expected in the first cell and 0 found. The difference is smaller than the
    // continuity correction of 0.5, which may reduce it to 0 but not beyond, so p is exactly 1.
    EXPECT_EQ(testStrata({{0, 10, 1, 189}}).p, 1);
    // The second column is empty, so the variance is 0 and there is nothing to test.
    EXPECT_TRUE(std::isnan(testStrata({{3, 0, 4, 0}}).p));
}

TEST(Fourfold, AnEmptyCellLeavesWhatCanBeComputed) {
    const RiskAndOdds risks = compareRisks({5, 0, 2, 3});
    // The risks are 5 / 5 and 2 / 5, and the variance of the log ratio is 1/5 - 1/5 + 1/2 - 1/5 =
    // 0.3. The zero cell would be a divisor only in the odds ratio.
    EXPECT_TRUE(agree({risks.riskRatio.value, risks.riskRatio.z}, {2.5, std::log(2.5) / std::sqrt(0.3)}));
    EXPECT_TRUE(agree({risks.oddsRatio.value, risks.oddsRatio.interval.lower, risks.oddsRatio.p},
                      {undefined, undefined, undefined}));
}

} // namespace
