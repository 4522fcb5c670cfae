/*
 * Compares p-values and the special functions beneath them with reference values. Nonzero results
 * are mostly judged by their ratio to the reference, zeros and probabilities near 1 by absolute
 * difference. Exact comparisons pin down the ends of each domain, where a function must give a set
 * value or NaN instead of a rounded one.
 */
#include "numerics/distributions/distributions.h"
#include "numerics/distributions/special.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace num;

namespace {

// Divides by expected, so references of 0 need EXPECT_NEAR or EXPECT_EQ instead.
void expectRatio(double value, double expected, double tolerance) {
    EXPECT_NEAR(value / expected, 1, tolerance) << value << " instead of " << expected;
}

TEST(Special, LogarithmsOfGamma) {
    const double expected[][2] = {
        {0.1, 2.25271265173421}, {4.5, 2.45373657084244}, {171, 706.57306224578735}};
    for (const auto &[x, value] : expected) {
        expectRatio(gammln(x), value, 1e-9);
        // The qualification keeps this apart from the lgamma that the C library may declare
        // globally.
        expectRatio(num::lgamma(x), value, 1e-13);
    }
    // The logarithm of gamma(1) = 1 is 0, which rules out a ratio.
    EXPECT_NEAR(gammln(1), 0, 1e-10);
    EXPECT_NEAR(num::lgamma(1), 0, 1e-14);
    EXPECT_EQ(num::lgamma(0), -1e29);
}

TEST(Special, PValuesOfTAndF) {
    const auto t = pStudent;
    // Both tails count: beyond 2.1 with 1 degree of freedom each holds 0.1415, together 0.2829.
    expectRatio(t(2.1, 1), 0.282926056243, 1e-6);
    expectRatio(t(2.1, 7), 0.0738711962129, 1e-6);
    expectRatio(t(2.1, 200000), 0.0357300903743, 1e-6);
    EXPECT_EQ(t(0, 5), 1);

    const auto f = pFisher;
    // The statistic comes first, then the degrees of freedom of numerator and denominator; p is
    // the upper tail.
    expectRatio(f(0.3, 1, 9), 0.597202030581, 1e-6);
    expectRatio(f(3.5, 3, 20), 0.0344931038851, 1e-6);
    expectRatio(f(250, 40, 2), 0.00399161230585, 1e-6);
    expectRatio(f(1.01, 1e5, 1e5), 0.0578271993272, 1e-6);
    EXPECT_EQ(betai(2, 3, 0), 0);
    EXPECT_EQ(betai(2, 3, 1), 1);
}

TEST(Special, PValuesOfChiSquare) {
    const auto p = pChiSquare;
    expectRatio(p(3.841459, 1), 0.0499999946532, 1e-6);
    expectRatio(p(0.5, 6), 0.99783850331, 1e-6);
    expectRatio(p(60, 30), 0.000920682396149, 1e-6);
    expectRatio(p(200500, 200000), 0.214482079655, 1e-6);
    expectRatio(p(1e6, 1e6), 0.499811936803, 1e-6);
    EXPECT_EQ(p(0, 4), 1);
    // The lower and upper incomplete gamma functions are complements, whichever of them is
    // computed directly.
    EXPECT_NEAR(gammp(3, 2) + GAMMQ(3, 2), 1, 1e-15);
}

TEST(Special, PValuesOfZAndOfExtremeStatistics) {
    expectRatio(pNormal(-1.96), 4.99957902964e-02, 1e-10);
    expectRatio(pNormal(10), 1.52397060483e-23, 1e-10);
    // Rounding can push a statistic that should be 0 slightly below it; -1e-17 must still give p =
    // 1, not NaN.
    for (double p : {pNormal(0), pFisher(-1e-17, 2, 5), pChiSquare(-1e-17, 2)}) EXPECT_EQ(p, 1);
    // Huge but finite statistics must end at 0, although squares or products of them can overflow
    // on the way.
    for (double p : {pNormal(1e300), pStudent(1e300, 4), pFisher(1e308, 9, 5), pChiSquare(1e300, 3),
                     pChiSquare(1e90, 3)})
        EXPECT_EQ(p, 0);
    for (double p :
         {pNormal(INFINITY), pStudent(NAN, 4), pStudent(2, 0), pFisher(2, 3, -1), pChiSquare(INFINITY, 2)})
        EXPECT_TRUE(std::isnan(p));
}

TEST(Special, FullPrecisionIncompleteBeta) {
    const double expected[][4] = {
        {0.5, 2, 0.1, 0.458530260724}, {3, 4, 0.7, 0.92953}, {20, 0.5, 0.999, 0.842416186016}};
    for (const auto &[a, b, x, value] : expected) expectRatio(incbet(a, b, x), value, 1e-9);
    EXPECT_EQ(incbet(2, 3, 0), 0);
    EXPECT_EQ(incbet(2, 3, 1), 1);
    // Arguments outside the domain, x above 1 or a parameter of 0, give 0 and not NaN.
    EXPECT_EQ(incbet(2, 3, 1.5), 0);
    EXPECT_EQ(incbet(0, 3, 0.5), 0);
}

TEST(Special, NormalDistribution) {
    const double upperTails[][2] = {
        {0.4, 0.34457825839}, {1.3, 0.0968004845856}, {3, 0.00134989803163}, {8, 6.22096057427e-16}};
    for (const auto &[z, p] : upperTails) {
        // The flag selects the upper tail. By symmetry the lower tail at -z is the same number, so
        // both branches are held to one reference.
        expectRatio(alnorm(z, true), p, 1e-7);
        expectRatio(alnorm(-z, false), p, 1e-7);
        expectRatio(erfcc(z / std::sqrt(2)) / 2, p, 2e-7);
        // An absolute bound: at z = 8 it says nothing about the digits of 6.2e-16, only that the
        // result is close to 0.
        EXPECT_NEAR(normcdf(-z), p, 7.5e-8);
        EXPECT_NEAR(normcdf(z), 1 - p, 7.5e-8);
    }
    EXPECT_EQ(alnorm(8, false), 1);
    // Far out the result is cut off to exactly 0 or 1: the tail at 19 is near 1e-80, which a
    // double could still hold.
    EXPECT_EQ(alnorm(19, true), 0);
    EXPECT_EQ(alnorm(-8, true), 1);
    EXPECT_TRUE(std::isnan(alnorm(std::nan(""), true)));
}

TEST(Special, KolmogorovSmirnov) {
    EXPECT_EQ(probks(0.22), 1);
    EXPECT_NEAR(probks(1), 0.26999967168, 1e-8);
    // 1.358 is close to the familiar 5% critical value.
    EXPECT_NEAR(probks(1.358), 0.05002679733, 1e-8);
}

TEST(Special, BesselFunctions) {
    const double expected[][3] = {{0.5, 1.06348337074, 0.257894305391},
                                  {3.7, 8.73861752417, 7.43574579654},
                                  {3.8, 9.5168880261, 8.14042457891},
                                  {20, 43558282.5596, 42454973.3851}};
    for (const auto &[x, i0, i1] : expected) {
        // Both functions return logarithms, hence the exp here and the 0 for I0(0) = 1 below.
        expectRatio(std::exp(bessi0(x)), i0, 2e-7);
        expectRatio(std::exp(bessi1(x)), i1, 2e-7);
    }
    EXPECT_EQ(bessi0(0), 0);
}

TEST(Special, FresnelIntegrals) {
    const double expected[][3] = {{0.8, 0.249341393054, 0.722844171896},
                                  {1.5, 0.697504960082, 0.44526117604},
                                  {4, 0.420515754247, 0.498426033038}};
    for (const auto &[x, s, c] : expected) {
        EXPECT_NEAR(fresnel(x).s, s, 1e-7);
        EXPECT_NEAR(fresnel(x).c, c, 1e-7);
        // Both integrals are odd, and the sign must flip without any change in the digits.
        EXPECT_EQ(fresnel(-x).s, -fresnel(x).s);
        EXPECT_EQ(fresnel(-x).c, -fresnel(x).c);
    }
    // For tiny x the integrand of c is 1, so c equals x.
    EXPECT_EQ(fresnel(1e-16).c, 1e-16);
}

} // namespace
