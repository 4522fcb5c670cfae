#include "numerics/statistics/rankcorrelation.h"

#include "numerics/mtcars.h"
#include "testdata.h"

#include <gtest/gtest.h>

#include <cmath>

using num::missing;
using num::TarrayD;

namespace {

TEST(RankCorrelation, MatchesReferenceValues) {
    const num::Spearman spearman = num::spear(mpg, weight);
    EXPECT_EQ(spearman.d, 10281);
    EXPECT_NEAR(spearman.rs, -0.886422033, 1e-9);
    EXPECT_NEAR(spearman.probrs, 1.48759e-11, 1e-15);
    EXPECT_NEAR(spearman.zd, 0.886422033 * std::sqrt(31), 1e-8);

    const num::Kendall kendall = num::kendl1(mpg, weight);
    EXPECT_NEAR(kendall.tau, -0.727832150, 1e-9);
    EXPECT_NEAR(kendall.z, -5.798131895, 1e-8);
}

TEST(RankCorrelation, KendallAllowsForTies) { // R: cor.test(am, cyl, exact = FALSE)
    const num::Kendall kendall = num::kendl1(testColumn("mtcars.txt", 5), testColumn("mtcars.txt", 4));
    EXPECT_NEAR(kendall.tau, -0.494621155, 1e-9);
    EXPECT_NEAR(kendall.prob, 0.003651823876, 1e-9);
}

TEST(RankCorrelation, EqualValuesShowNoCorrelation) {
    const TarrayD x{5, 5, 5, 5}, y{1, 2, 3, 4};
    EXPECT_EQ(num::spear(x, y).rs, 0);
    EXPECT_EQ(num::spear(x, y).probrs, 1);
    EXPECT_EQ(num::spearexact(x, y), 1);
    EXPECT_EQ(num::kendl1(x, y).tau, missing);
    EXPECT_EQ(num::kendl1(y, x).tau, missing);
}

TEST(RankCorrelation, PerfectOrderIsCertain) {
    const num::Spearman spearman = num::spear(TarrayD{1, 2, 3, 4, 5}, TarrayD{5, 6, 7, 8, 10});
    EXPECT_EQ(spearman.rs, 1);
    EXPECT_EQ(spearman.probrs, 0);
    EXPECT_EQ(num::kendl1(TarrayD{1, 2, 3}, TarrayD{3, 2, 1}).tau, -1);
}

TEST(RankCorrelation, ExactpCountsAllOrders) { // expected: enumeration in R with its own cor()
    EXPECT_DOUBLE_EQ(num::spearexact(TarrayD{1, 2, 3}, TarrayD{1, 2, 3}), 2.0 / 6);
    EXPECT_NEAR(num::spearexact(TarrayD{1, 2, 3, 4, 5, 6, 7}, TarrayD{2, 1, 4, 3, 7, 6, 5}), 0.04801587302,
                1e-11);
    EXPECT_NEAR(num::spearexact(TarrayD{1, 2, 2, 4, 5, 5, 7}, TarrayD{2, 2, 4, 3, 7, 6, 6}), 0.03015873016,
                1e-11);
}

TEST(RankCorrelation, KendallCountsPairs) {
    const int n = 300;
    TarrayD x(n), y(n);
    for (int i = 1; i <= n; ++i) {
        x[i] = i * 7919 % 101;
        y[i] = i * 104729 % 53 + x[i] / 3;
    }
    int score = 0, n1 = 0, n2 = 0;
    for (int j = 1; j <= n; ++j) {
        for (int k = j + 1; k <= n; ++k) {
            const double product = (x[j] - x[k]) * (y[j] - y[k]);
            score += (product > 0) - (product < 0);
            n1 += x[j] != x[k];
            n2 += y[j] != y[k];
        }
    }
    EXPECT_EQ(num::kendl1(x, y).tau, score / std::sqrt(double(n1) * n2));
}

} // namespace
