#include "numerics/mtcars.h"
#include "numerics/statistics/pearson.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace num;

TEST(Pearson, AgreesWithRWhateverTheScaleAndTheGaps) {
    for (const double scale : {1.0, 1e-200, 1e306}) {
        TarrayD x = mpg, y = weight;
        for (double &value : x) value *= scale;
        for (const double value : {missing, 7.0}) x.push_back(value);
        for (const double value : {99.0, missing}) y.push_back(value);
        const Pearson test = pearson(x, y);
        EXPECT_EQ(test.n, 32);
        EXPECT_NEAR(test.r, -0.867659376517, 1e-11);
        EXPECT_NEAR(test.t, -9.55904414697, 1e-9);
        EXPECT_NEAR(test.p / 1.29395870135e-10, 1, 1e-6);
    }
}

TEST(Pearson, ConstantAndPerfectlyCorrelatedValues) {
    EXPECT_TRUE(std::isnan(pearson(TarrayD{0.1, 0.1, 0.1}, TarrayD{1, 2, 4}).p));
    EXPECT_TRUE(std::isnan(pearson(TarrayD{1, 2}, TarrayD{1, 3}).p));
    const Pearson perfect = pearson(mpg, mpg);
    EXPECT_EQ(perfect.r, 1);
    EXPECT_EQ(perfect.p, 0);
}
