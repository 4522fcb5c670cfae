/*
 * Checks two ways of computing the studentized range distribution against the same table, ptukey
 * closely and prtrng roughly, and then their answers at the edges.
 */
#include "numerics/distributions/studentizedrange.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace num;

namespace {

TEST(StudentizedRange, BothMethodsAgreeWithTables) {
    const double expected[][4] = {
        {3.877, 3, 10, 0.950012911}, {3.977, 5, 60, 0.949963257},  {3.5, 3, 20, 0.944108151},
        {3, 4, 10, 0.788889076},     {1.2, 10, 5, 0.007949328},    {6, 2, 2, 0.948761976},
        {4.5, 20, 100, 0.831369755}, {2.5, 6, 30000, 0.513226742}, {5, 3, 121, 0.998337196}};
    for (const auto &[q, means, df, p] : expected) {
        EXPECT_NEAR(ptukey(q, 1, means, df), p, 1e-6) << q << ' ' << means << ' ' << df;
        // The order differs from ptukey: degrees of freedom before means.
        EXPECT_NEAR(prtrng(q, df, means), p, 2e-3) << q << ' ' << means << ' ' << df;
    }
    // Slightly above 0.944108^2 = 0.89134, as the two ranges share one variance estimate.
    EXPECT_NEAR(ptukey(3.5, 2, 3, 20), 0.8941456547, 1e-6);
}

TEST(StudentizedRange, EdgesOfTheDomain) {
    EXPECT_EQ(ptukey(0, 1, 3, 10), 0);
    EXPECT_TRUE(std::isnan(ptukey(3, 1, 1, 10)));
    EXPECT_TRUE(std::isnan(ptukey(3, 1, 3, 1.5)));
    EXPECT_TRUE(std::isnan(ptukey(std::nan(""), 1, 3, 10)));
    EXPECT_EQ(wprob(16, 1, 3), 1);
    EXPECT_EQ(prtrng(0, 10, 3), 0);
    // Where ptukey gives NaN, prtrng answers 0.
    EXPECT_EQ(prtrng(3, 0.5, 3), 0);
}

} // namespace
