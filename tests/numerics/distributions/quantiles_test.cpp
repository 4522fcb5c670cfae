/*
 * Compares quantile functions of the normal, t, chi-square and F distributions with tabulated
 * values. Five normal functions share one table, each with its own tolerance. GETZ and GETCHI2
 * report failure through a Context, which is first shown to hold no error and only then given
 * input that must fail.
 */
#include "numerics/distributions/quantiles.h"

#include <gtest/gtest.h>

using namespace num;

namespace {

// The tolerance is relative, so it is as strict for 1.57e-8 as for 647.8. The expected value must
// not be 0, and a wrong sign gives a ratio near -1, which fails.
void expectRatio(double value, double expected, double tolerance) {
    EXPECT_NEAR(value / expected, 1, tolerance) << value << " instead of " << expected;
}

TEST(Quantiles, Normal) {
    Context context;
    const double expected[][2] = {{0.001, -3.090232306168},
                                  {0.1, -1.281551565545},
                                  {0.4, -0.253347103136},
                                  {0.8, 0.841621233573},
                                  {0.99, 2.326347874041}};
    for (const auto &[p, z] : expected) {
        expectRatio(ndtri(p), z, 1e-11);
        expectRatio(invnorm(p), z, 1e-6);
        expectRatio(ppnd(p), z, 1e-6);
        expectRatio(normalquantile(p), z, 1e-4);
        EXPECT_NEAR(GETZ(p, context), z, 1e-2);
    }
    expectRatio(ndtri(1e-10), -6.3613409024, 1e-10);
    EXPECT_EQ(invnorm(0), -2147483647);
    EXPECT_EQ(invnorm(0.5), 0);
    EXPECT_EQ(ppnd(0), 0);
    EXPECT_EQ(ppnd(1), 0);
    // Has to come before the call with 1.5, which leaves its message in the same context.
    EXPECT_FALSE(context.failed());
    GETZ(1.5, context);
    EXPECT_EQ(context.message(), "Error in GETZ: Iter > ItMax");
}

TEST(Quantiles, PlottingPositions) {
    EXPECT_DOUBLE_EQ(filliben(1, 1), 0.5);
    // 0.7071 is 0.5^(1/2): the last of two points gets this value and the first one minus it.
    EXPECT_DOUBLE_EQ(filliben(1, 2), 1 - 0.70710678118654752);
    EXPECT_DOUBLE_EQ(filliben(2, 2), 0.70710678118654752);
    EXPECT_DOUBLE_EQ(filliben(2, 3), 0.5);
}

TEST(Quantiles, StudentT) {
    struct {
        int df;
        // p is the lower tail: 0.975 gives a positive t, 0.025 a negative one.
        double p, t;
    } const expected[] = {{1, 0.975, 12.7062047362},  {2, 0.975, 4.30265272975},
                          {3, 0.025, -3.18244630528}, {4, 0.9, 1.53320627406},
                          {5, 0.999, 5.89342953136},  {6, 0.6, 0.264834532934},
                          {7, 0.975, 2.36462425159},  {9, 1e-6, -10.72016040991},
                          {30, 0.975, 2.0422724563},  {1000000, 0.5001, 0.0002506628927537}};
    for (const auto &[df, p, t] : expected) expectRatio(invt(df, p), t, 1e-9);
    EXPECT_EQ(invt(5, 0.5), 0);
    EXPECT_EQ(invt(5, 0), 0);
    EXPECT_EQ(invt(5, 1), 0);
}

TEST(Quantiles, ChiSquare) {
    Context context;
    // Here p is the upper tail: 0.05 with 1 degree of freedom gives 3.84.
    const double expected[][3] = {{1, 0.05, 3.84145882069},   {5, 0.975, 0.831211613487},
                                  {30, 0.5, 29.3360315167},   {31, 0.01, 52.1913948332},
                                  {100, 0.05, 124.342113404}, {40, 1e-6, 97.652957415},
                                  {40, 1e-8, 111.89271728},   {1, 0.9999, 1.570796335e-08}};
    for (const auto &[df, p, chi2] : expected) expectRatio(GETCHI2(df, p, context), chi2, 1e-8);
    EXPECT_FALSE(context.failed());
    for (const auto &[df, p] : {std::pair(1.0, 1.0), std::pair(1e15, 0.05)}) {
        // A new context for each case shows that each fails by itself.
        Context failing;
        GETCHI2(df, p, failing);
        EXPECT_EQ(failing.message(), "Error in GETCHI2: Iter > ItMax") << df;
    }
}

TEST(Quantiles, F) {
    const double expected[][4] = {{2, 8, 0.05, 4.45897010752},    {1, 1, 0.025, 647.789011478},
                                  {6, 20, 0.975, 0.193483441394}, {30.5, 11.25, 0.5, 1.03905305447},
                                  {3, 1e5, 1e-4, 7.03654523383},  {1, 9, 0.9999, 1.66034526128e-08},
                                  {1e5, 1e7, 0.05, 1.00740447923}};
    for (const auto &[df1, df2, p, f] : expected) expectRatio(finv(df1, df2, p), f, 1e-7);
    EXPECT_EQ(finv(1, 1, 1), 0);
    // From here on 0 answers input without a finite quantile: too few degrees of freedom, or p =
    // 0.
    EXPECT_EQ(finv(0.5, 10, 0.05), 0);
    EXPECT_EQ(finv(2, 0, 0.05), 0);
    EXPECT_EQ(finv(2, 8, 0), 0);

    // 10.03268 is 2 * 9 / 8 times 4.45897, the F value for 2 and 8 degrees of freedom in the table
    // above. With 2 in place of 10 that 8 becomes 0.
    EXPECT_NEAR(concentrationscale(10, 95), 10.0326827419, 1e-7);
    EXPECT_EQ(concentrationscale(2, 95), 0);
}

} // namespace
