// Expected values from R, on differences rounded to their decimals: t.test, binom.test,
// coin::wilcoxsign_test.
#include "univariate/examples.h"
#include "univariate/samples/paired.h"

using namespace univariate;

namespace {

using num::TarrayD;

TEST(Paired, DifferencesThatAreEqualOnPaperTie) {
    const TarrayD before{1.83, 0.5, 1.62, 2.48, 1.68, 1.88, 1.55, 3.06, 1.3, 1.2, 2.1, 0.7};
    const TarrayD after{0.88, 0.65, 0.6, 2.05, 1.06, 1.29, 1.7, 3.14, 1.15, 1.2, 1.67, 1.13};
    num::Task task;
    // 0.5 - 0.65, 1.55 - 1.7 and 1.3 - 1.15 are all 0.15 in size on paper but not in binary. They
    // must share one rank, or w and the exact p would change.
    const PairedTests tests = testPairs(before, after, task);
    EXPECT_TRUE(agree({tests.t->t, tests.t->p, tests.t->mean + tests.t->halfWidth, *tests.exactMeanp},
                      {2.110118, 0.05856483, 0.5754626, 0.06640625}));
    // The pair with difference 0 is left out: 7 of the other 11 are positive, and their ranks add
    // up to 53.
    EXPECT_TRUE(agree({tests.signp, tests.wilcoxon.w, *tests.exactRankp}, {0.5488281, 53, 0.08496094}));
    EXPECT_NEAR(tests.simulatedp, 0.08496, 0.005);
}

TEST(Paired, EqualDifferences) {
    num::Task task;
    const PairedTests shifted = testPairs(TarrayD{0.3, 1.1, 7.4}, TarrayD{0.2, 1, 7.3}, task);
    EXPECT_FALSE(shifted.t);
    // All three differences are 0.1, so only 2 of the 2 * 2 * 2 choices of signs are as extreme.
    EXPECT_EQ(shifted.exactRankp, 0.25);
    // Two differences up and two down: doubling the tail of 11 / 16 would exceed 1, so p has to
    // stop there.
    EXPECT_EQ(testPairs(TarrayD{1, 2, 3, 4}, TarrayD{2, 4, 1, 1}, task).signp, 1);
}

} // namespace
