/*
 * Takes pairs of points through the whole chain: variogramPairs forms distances and squared
 * differences, calcbins averages them in distance classes, and optimalModel searches for the best
 * curve through the class means. Failures come back as an empty optional with the reason in the
 * Context.
 */
#include "numerics/fitting/semivariogram.h"
#include "numerics/matrix_matchers.h"

#include <cmath>

namespace {

using enum num::VariogramShape;

// Squared errors far beyond 2^31, distances on the bounds of classes, and an empty class.
num::VariogramPairs transect() {
    const num::TarrayD x{0, 1, 2, 3.5, 4, 11, 12.5, 20}, z{1e4, 3e4, 2e4, 6e4, 5e4, 12e4, 9e4, 16e4};
    return num::variogramPairs(z, [&](int i, int j) { return std::abs(x[i] - x[j]); });
}

// Expected values: R's tapply and lm.fit.
TEST(Semivariogram, ClassesAndModels) {
    // Ten classes, each 2 wide and closed at its lower end: the distance 2 falls in the second.
    // Class 14 to 16 is empty and left out, hence nine means.
    const num::Semivariogram bins = num::calcbins(transect(), 10);
    // The first mean is (0.5 + 1 + 1 + 1.5 + 1.5) / 5 = 1.1. The last, 18.5, comes from 18 and 19;
    // the largest distance, 20, is not in it.
    expectNear(bins.bindvec, {1.1, 2.6, 4, 7.333333, 8.875, 10.75, 12.5, 16.25, 18.5}, 1e-6);
    // Means of half the squared differences: the first class has 1, 4, 1, 16 and 9 times 1e8, so
    // 31e8 / 5 / 2 = 3.1e8.
    expectNear(bins.binsvec, {3.1e8, 4.8e8, 8e8, 2233333333, 1.7625e9, 3.5875e9, 3.2e9, 5.525e9, 9.125e9}, 1);
    for (const auto &[shape, error] : {std::pair{Spherical, 1.074454984e20},
                                       {Exponential, 2.027821606e19},
                                       {Gaussian, 7.750929261e18},
                                       {Cubic, 1.268978550e20}})
        EXPECT_NEAR(num::squaredError(bins, num::startingModel(bins, shape)) / error, 1, 1e-9);
}

TEST(Semivariogram, Search) {
    num::Context context;
    const auto best = num::optimalModel(num::calcbins(transect(), 10), context);
    ASSERT_TRUE(best);
    EXPECT_EQ(best->shape, Gaussian);
    EXPECT_DOUBLE_EQ(best->range, 30);
    EXPECT_NEAR(best->nugget, 208887006.2, 1);
    EXPECT_NEAR(best->scale, 24681046265.5, 1);

    // Two classes give fewer points than a model has parameters.
    EXPECT_FALSE(num::optimalModel(num::calcbins(transect(), 2), context));
    EXPECT_EQ(context.message(), "Too few points to calculate F and p");
}

TEST(Semivariogram, OnlyARisingModelIsAFit) {
    // The zinc of sp's meuse. Of the long ranges a falling model fits best, of the short ones a nugget of
    // -8e7.
    const num::Semivariogram zinc{
        {285.238, 670.116, 1100.5, 1549.47, 1982.96, 2434.36, 2880.07, 3314.62, 3735.63, 4149.3},
        {70240.2, 108060, 135929, 129394, 108297, 113109, 90472.8, 67550.4, 59257, 77807.6},
        4440.764};
    num::Context context;
    const auto best = num::optimalModel(zinc, context);
    ASSERT_TRUE(best);
    EXPECT_EQ(best->shape, Spherical);
    EXPECT_NEAR(best->range, 550.655, 1e-3);
    EXPECT_NEAR(best->nugget, 977.5, 1);
    EXPECT_NEAR(best->scale, 97897.5, 1);

    // One set falls and one is constant; neither allows a model that rises with distance.
    for (const num::TarrayD &notRising : {num::TarrayD{9, 7, 6, 2}, num::TarrayD{3, 3, 3, 3}}) {
        num::Context own;
        EXPECT_FALSE(num::optimalModel({{1, 2, 3, 4}, notRising, 5}, own));
        EXPECT_EQ(own.message(), "No model fits: the semivariogram does not rise with distance");
    }
}

} // namespace
