/*
 * Fits linear combinations of basis functions with svdfit, in double and long double, and compares
 * coefficients and fit statistics with references. Degenerate inputs follow, where the solution is
 * not unique or a statistic would divide by zero.
 */
#include "numerics/fitting/leastsquares.h"
#include "numerics/matrix_matchers.h"

namespace {

const num::TarrayD speed{4, 4, 7, 7, 8, 9, 10, 10, 10, 11, 11, 12};
const num::TarrayD distance{2, 10, 4, 22, 16, 10, 18, 26, 34, 17, 28, 14};

// Fills the basis values at x, counted from 1. The generic parameters let one lambda serve both
// precisions.
const auto quadratic = [](auto x, auto p) {
    p[1] = 1;
    p[2] = x;
    p[3] = x * x;
};

// The first rows of R's cars, with the values of R's lm.
template <class Real> void expectCarsFit() {
    num::Context context;
    const auto fit = num::svdfit<Real>(speed, distance, 3, quadratic, context);
    ASSERT_EQ(fit.a.size(), 3);
    EXPECT_NEAR(double(fit.a[1]), -16.275816060568, 1e-9);
    EXPECT_NEAR(double(fit.a[2]), 6.384918911092, 1e-9);
    EXPECT_NEAR(double(fit.a[3]), -0.271942617186, 1e-9);
    EXPECT_NEAR(fit.chisq, 630.0842849, 1e-7);
    EXPECT_NEAR(fit.r2, 0.3812086571, 1e-10);
    EXPECT_NEAR(fit.F, 2.772241365, 1e-9);
}

TEST(LeastSquares, FitsInBothPrecisions) {
    expectCarsFit<double>();
    expectCarsFit<long double>();
}

TEST(LeastSquares, HandlesTooFewPointsExactFitsAndEqualValues) {
    num::Context context;
    const num::TarrayD x{1, 2, 3, 4}, line{3, 5, 7, 9};
    // Two equal columns determine only the sum of the coefficients, the mean 6 of the values; the
    // shortest solution splits it into 3 and 3.
    const auto constants = [](double, num::MutableValues p) { p[1] = p[2] = 1; };
    const auto fit = num::svdfit<double>(x, line, 2, constants, context);
    expectNear(fit.a, {3, 3}, 1e-14); // of minimum norm

    const num::TarrayD two{1, 2};
    const auto underdetermined = num::svdfit<double>(two, two, 3, quadratic, context);
    EXPECT_NEAR(underdetermined.chisq, 0, 1e-25);
    // Two points leave no degrees of freedom for three coefficients, so F is set to 0.
    EXPECT_EQ(underdetermined.F, 0);

    // 0.1 is inexact in binary, so rounding residue must not pass for variation.
    const auto constant = num::svdfit<double>(speed, num::TarrayD(speed.size(), 0.1), 3, quadratic, context);
    EXPECT_EQ(constant.r2, 0);
    EXPECT_EQ(constant.F, 0);
}

} // namespace
