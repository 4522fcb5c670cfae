#include "numerics/components/rotation.h"
#include "numerics/matrix_matchers.h"

#include <cmath>

namespace {

using num::TarrayD;
using num::TarrayEE;

TEST(Rotation, PrincipalAxesTurnALineOntoTheXAxis) {
    const double r = std::sqrt(2.0);
    TarrayD x{1, 2, 4}, y{1, 2, 4};
    num::principalaxes2d(x, y);
    expectNear(y, {0, 0, 0}, 1e-15);
    for (double &value : x) value = std::abs(value);
    expectNear(x, {r, 2 * r, 4 * r}, 1e-14);

    TarrayD x3{1, 2, 4}, y3{1, 2, 4}, z3{1, 2, 4};
    num::principalaxes3d(x3, y3, z3);
    for (double &value : x3) value = std::abs(value);
    expectNear(x3, {std::sqrt(3.0), 2 * std::sqrt(3.0), 4 * std::sqrt(3.0)}, 1e-14);
    expectNear(y3, {0, 0, 0}, 1e-14);
    expectNear(z3, {0, 0, 0}, 1e-14);
}

// Values from R's varimax.
TEST(Rotation, VarimaxRotatesTheFirstFactors) {
    TarrayEE a{{0.8L, -0.3L, 5}, {0.7L, -0.4L, 5}, {0.2L, 0.8L, 5}, {0.1L, 0.9L, 5}, {0.75L, 0.2L, 5}};
    const auto [T, h] = num::varimax(2, a);
    const double expected[][2] = {{0.84787976, -0.10535610},
                                  {0.77393023, -0.22590263},
                                  {0.00810810, 0.82458126},
                                  {-0.11243847, 0.89853080},
                                  {0.68276325, 0.36923482}};
    for (int i = 1; i <= 5; ++i) {
        EXPECT_NEAR(double(a[i][1]), expected[i - 1][0], 1e-6) << i;
        EXPECT_NEAR(double(a[i][2]), expected[i - 1][1], 1e-6) << i;
        EXPECT_EQ(a[i][3], 5);
    }
    EXPECT_NEAR(double(T[1][1]), 0.97248033, 1e-6);
    EXPECT_NEAR(double(T[1][2]), 0.23298500, 1e-6);
    EXPECT_NEAR(double(h[1]), 0.73, 1e-15);
}

TEST(Rotation, VarimaxLeavesVariablesWithoutLoadings) {
    TarrayEE a{{0.8L, -0.3L}, {0, 0}, {0.2L, 0.8L}};
    EXPECT_EQ(num::varimax(2, a).h[2], 0);
    EXPECT_EQ(a[2][1], 0);
}

} // namespace
