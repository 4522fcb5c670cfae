#include "numerics/statistics/wilks.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace num;

namespace {

TarrayDD inUnits(TarrayDD sums, const TarrayD &units) {
    for (int i = 1; i <= sums.rows(); ++i)
        for (int j = 1; j <= sums.rows(); ++j) sums[i][j] *= units[i] * units[j];
    return sums;
}

// R: summary(manova(cbind(mpg, wt, qsec) ~ factor(gear), mtcars), test = "Wilks")
TEST(Wilks, AgreesWithRInAnyUnits) {
    const TarrayDD hypothesis{{483.2431875, -76.1462583333, 54.637825},
                              {-76.1462583333, 12.8789465333, -3.176002},
                              {54.637825, -3.176002, 39.71361}};
    const TarrayDD error{{642.804, -82.4709666667, 85.1458},
                         {-82.4709666667, 16.7998014667, -6.293928},
                         {85.1458, -6.293928, 59.27454}};
    for (const TarrayD &units : {TarrayD{1, 1, 1}, TarrayD{1e100, 1e100, 1e100}, TarrayD{1e-100, 1, 1e-90}}) {
        const WilksTest test = wilksTest(inUnits(error, units), inUnits(hypothesis, units), 2, 29);
        EXPECT_NEAR(test.lambda, 0.319886205227, 1e-9);
        EXPECT_NEAR(test.f, 6.91273218101, 1e-8);
        EXPECT_EQ(test.df1, 6);
        EXPECT_EQ(test.df2, 54);
        EXPECT_NEAR(test.p / 1.74602224621e-05, 1, 1e-6);
    }
}

TEST(Wilks, ASingularErrorMatrixGivesNoTest) {
    const TarrayDD hypothesis{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    const TarrayDD thirdIsSum{{0.7, 0.1, 0.8}, {0.1, 0.3, 0.4}, {0.8, 0.4, 1.2}};
    const TarrayDD exactFit{{1, 0, 0}, {0, 1e-30, 0}, {0, 0, 1}};
    for (const TarrayDD &error : {thirdIsSum, exactFit}) {
        const WilksTest test = wilksTest(error, hypothesis, 1, 10);
        EXPECT_TRUE(std::isnan(test.lambda) && std::isnan(test.p));
        EXPECT_EQ(test.df2, 8);
    }
}

} // namespace
