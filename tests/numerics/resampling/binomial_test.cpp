/*
 * Compares large samples of binomial draws with the exact probabilities, and checks that trivial
 * cases leave the generator untouched. Random starts from a fixed state, so the p values are the
 * same in each run.
 */
#include "numerics/distributions/distributions.h"
#include "numerics/resampling/binomial.h"

#include <gtest/gtest.h>

#include <map>

using namespace num;

namespace {

// Of a chi-square test against the binomial distribution; values expected fewer than five times form one
// class.
double pOfFit(std::int64_t trials, double p) {
    constexpr int draws = 50'000;
    Random random;
    std::map<std::int64_t, double> seen;
    for (int k = 0; k < draws; ++k) ++seen[Random_Binomial2(trials, p, random)];

    double chi2 = 0, df = 0, restSeen = draws, restExpected = draws;
    for (const auto &[value, count] : seen) {
        const auto n = static_cast<double>(trials), x = static_cast<double>(value);
        // Logarithms keep the factorials of 100 million trials from overflowing, and log1p stays
        // accurate for p = 2e-8.
        const double expected = draws
                              * std::exp(std::lgamma(n + 1) - std::lgamma(x + 1) - std::lgamma(n - x + 1)
                                         + x * std::log(p) + (n - x) * std::log1p(-p));
        // What is skipped here, like values never drawn, stays in the rest class, which began with
        // all draws. The separate classes plus the rest, less one, give df.
        if (expected < 5) continue;
        chi2 += std::pow(count - expected, 2) / expected;
        restSeen -= count;
        restExpected -= expected;
        ++df;
    }
    return pChiSquare(chi2 + std::pow(restSeen - restExpected, 2) / restExpected, df);
}

TEST(Binomial, FollowsItsDistributionOnBothSidesOfAMeanOf30) {
    // For p = 0.9 the rarer outcome counts: 290 trials give a mean of 29 failures, 310 give 31.
    const std::pair<std::int64_t, double> cases[] = {
        {12, 0.2}, {100, 0.3}, {101, 0.3}, {290, 0.9}, {310, 0.9}, {20'000, 0.4}, {100'000'000, 2e-8}};
    for (const auto &[n, p] : cases) EXPECT_GT(pOfFit(n, p), 0.002) << n << ' ' << p;
}

TEST(Binomial, WhatIsCertainDrawsNothing) {
    Random random;
    EXPECT_EQ(Random_Binomial2(7, 1, random), 7);
    EXPECT_EQ(Random_Binomial2(7, 0, random), 0);
    EXPECT_EQ(Random_Binomial2(0, 0.3, random), 0);
    // Equality with the first number of a new generator shows that none was consumed.
    EXPECT_EQ(random.ran1(), Random().ran1());
}

} // namespace
