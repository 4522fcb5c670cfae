/*
 * Follows one small transect from pairs of points through distance classes to fitted models, then
 * to the search for the best model.
 */
#include "numerics/matrix_matchers.h"
#include "numerics/semivariogram.h"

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
    const num::Semivariogram bins = num::calcbins(transect(), 10);
    // Classes are 2 wide and include their lower bound, so the distance 2 counts in the second.
    // The class from 14 to 16 is empty and dropped, leaving nine. The greatest distance, 20, falls
    // in none: the last mean is (18 + 19) / 2 = 18.5.
    expectNear(bins.bindvec, {1.1, 2.6, 4, 7.333333, 8.875, 10.75, 12.5, 16.25, 18.5}, 1e-6);
    // These are halved means of squared differences; the last is (1.69e10 + 1.96e10) / 4 =
    // 9.125e9.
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

    // Two classes yield at most two points, so the search returns nothing and explains why in the
    // context.
    EXPECT_FALSE(num::optimalModel(num::calcbins(transect(), 2), context));
    EXPECT_EQ(context.message(), "Too few points to calculate F and p");
}

} // namespace
