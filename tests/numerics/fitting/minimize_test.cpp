/*
 * Brackets a minimum with mnbrak, passes the bracket to brent, and tests bisection with rtbis,
 * including cases where no minimum or root can be found.
 */
#include "numerics/fitting/minimize.h"

#include <gtest/gtest.h>

namespace {

TEST(Minimize, BracketsAndFindsAMinimum) {
    // The minimum, 3 at x = 7, lies outside the starting points -4 and 0, so mnbrak has to walk
    // downhill to it.
    const auto func = [](double x) { return std::cosh(x - 7) + 2; };
    const num::Bracket bracket = num::mnbrak(-4, 0, func);
    EXPECT_LT(bracket.fb, bracket.fa);
    EXPECT_LT(bracket.fb, bracket.fc);
    const num::Minimum minimum = num::brent(bracket.ax, bracket.bx, bracket.cx, 1e-8, func);
    EXPECT_TRUE(minimum.converged);
    EXPECT_NEAR(minimum.xmin, 7, 1e-6);
    EXPECT_NEAR(minimum.fmin, 3, 1e-12);
}

TEST(Minimize, EndsWithoutAMinimum) {
    const num::Bracket flat = num::mnbrak(0, 1, [](double) { return 1.0; });
    EXPECT_EQ(flat.fb, flat.fc);
    EXPECT_FALSE(num::brent(
                     0, 1, 2, 0, [](double x) { return -x; }, 0)
                     .converged);
}

TEST(Minimize, BisectsForRoots) {
    const auto parabola = [](double x) { return x * x - 2; };
    EXPECT_NEAR(num::rtbis(0, 2, 1e-10, parabola), std::sqrt(2.0), 1e-10);
    // Here the function falls through its root, while above it rises.
    EXPECT_NEAR(num::rtbis(-2, 0, 1e-10, parabola), -std::sqrt(2.0), 1e-10);
    // Both ends are positive, and without a change of sign the answer is 0.
    EXPECT_EQ(num::rtbis(2, 3, 1e-10, parabola), 0);
    EXPECT_EQ(num::rtbis(0, 4, 1e-10, [](double x) { return x - 2; }), 2); // met exactly by a midpoint
}

} // namespace
