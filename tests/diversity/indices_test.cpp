// Expected values: R with vegan; limits and p values from its rmultinom and r2dtable.
#include "bci.h"
#include "diversity/comparison.h"
#include "diversity/indexlimits.h"
#include "diversity/profiles.h"

#include <gtest/gtest.h>

using namespace diversity;
using num::TarrayD;

namespace {

TEST(Indices, OfAForestPlot) {
    const Indices expected{93,
                           448,
                           0.02537069515,
                           0.97462930485,
                           4.01841166223,
                           0.59798606324,
                           3.71934121102,
                           4.39383699873,
                           15.07012547313,
                           0.88655785015,
                           35.67297345747,
                           0.05580357143,
                           117.47368421053};
    const TarrayD plot = bci()[0].values;
    const Indices plain = indicesOf(plot), unbiased = indicesOf(plot, true);
    const Indices tabulated = ReplicateIndices(448, 225, true).of(plot);
    for (std::size_t i = 0; i < IndexCount; ++i) {
        EXPECT_NEAR(plain[i], expected[i], 1e-8) << i;
        EXPECT_NEAR(tabulated[i], unbiased[i], 1e-12) << i;
    }
    EXPECT_NEAR(unbiased[Dominance], 0.02319031639, 1e-10);
    EXPECT_NEAR(unbiased[Shannon], 4.1211, 1e-4);
}

TEST(Indices, FractionsSingletonsAndVeryRichSamples) {
    const Indices fractions = indicesOf(TarrayD{1.9, 1.9, 1.9});
    EXPECT_NEAR(fractions[Shannon], std::log(3), 1e-12);
    EXPECT_NEAR(fractions[Brillouin], std::log(6) / 3, 1e-12);
    EXPECT_NEAR(fractions[BergerParker], 1.0 / 3, 1e-12);
    EXPECT_TRUE(std::isnan(indicesOf(TarrayD{0.4, 0.6})[Brillouin]));
    EXPECT_TRUE(std::isnan(indicesOf(TarrayD{1}, true)[Dominance]));
    EXPECT_TRUE(std::isnan(indicesOf(TarrayD{1, 1, 1})[FisherAlpha]));
    EXPECT_NEAR(fisherAlpha(5000, 100'000), 1107.7, 0.05);
}

TEST(Indices, BootstrapLimits) {
    const Indices lower{73,     448,    0.024424, 0.96893, 3.8112,   0.58797, 3.5569,
                        3.4489, 11.794, 0.87873,  24.747,  0.051339, 78.329};
    const Indices upper{84,     448,    0.031071, 0.97558, 3.9968,   0.67757, 3.7153,
                        3.9686, 13.596, 0.91059,  30.520,  0.080357, 108.63};
    num::Task task, again;
    const IndexEstimates percentiles = estimateIndices(bci(1), {}, task).at(0);
    const IndexEstimates centered = estimateIndices(bci(1), {.type = LimitType::Centered}, again).at(0);
    for (std::size_t i = 0; i < IndexCount; ++i) {
        const double width = upper[i] - lower[i];
        EXPECT_NEAR(percentiles.lower[i], lower[i], 0.1 * width) << i;
        EXPECT_NEAR(percentiles.upper[i], upper[i], 0.1 * width) << i;
        EXPECT_NEAR(centered.upper[i] - centered.value[i], (percentiles.upper[i] - percentiles.lower[i]) / 2,
                    1e-10)
            << i;
    }
    EXPECT_GT(estimateIndices(bci(1), {.replicates = 5}, task).at(0).lower[Taxa], 60);
}

TEST(Comparison, PermutationTest) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    const Indices p = permuteIndices(TarrayD{20, 9, 4, 2, 1, 1, 1, 0, 0, 0},
                                     TarrayD{11, 14, 9, 0, 6, 0, 0, 3, 1, 0}, false, task)
                          .p;
    const std::pair<Index, double> expected[] = {
        {Taxa, 0.8126},         {Individuals, 0},      {Dominance, 0.0291},   {Simpson, 0.0291},
        {Shannon, 0.3035},      {Evenness, 0.0167},    {Menhinick, 0.6115},   {Margalef, 0.6115},
        {Equitability, 0.0052}, {FisherAlpha, 0.6115}, {BergerParker, 0.0118}};
    for (const auto &[index, value] : expected)
        EXPECT_NEAR(p[index], value, 0.04 * std::sqrt(value * (1 - value))) << index;

    // The same abundances in another order differ only by rounding.
    for (const double one : permuteIndices(TarrayD{1, 2, 3, 7}, TarrayD{7, 3, 1, 2}, true, task).p)
        EXPECT_EQ(one, 1);
}

TEST(Comparison, TTests) {
    const TarrayD a{47, 35, 7, 5, 3, 2}, b{48, 23, 11, 13, 8, 2};
    const IndexTTest shannon = testDifference(shannonVariance(a), shannonVariance(b)).value();
    EXPECT_NEAR(shannon.t, -1.87308478385, 1e-9);
    EXPECT_NEAR(shannon.df, 196.25187579579, 1e-8);
    EXPECT_NEAR(shannon.p, 0.06254348932, 1e-7);
    const IndexTTest simpson = testDifference(dominanceVariance(a), dominanceVariance(b)).value();
    EXPECT_NEAR(simpson.t, 1.5757550001, 1e-9);
    EXPECT_NEAR(simpson.p, 0.1166317714, 1e-7);
}

TEST(Profiles, HillNumbersAndTheirLimits) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    const Profile profile = diversityProfiles(bci(1), true, task).at(0);
    const std::pair<int, double> expected[] = {
        {1, 93}, {2, 91.05273982}, {26, 55.61270388}, {51, 39.41555381}, {100, 29.23722286}};
    for (const auto &[k, value] : expected) EXPECT_NEAR(profile.value[k], value, 1e-7);
    EXPECT_NEAR(profile.lower[1], 72, 1);
    EXPECT_NEAR(profile.upper[1], 84, 1);
    EXPECT_NEAR(profile.lower[51], 32.195, 0.5);
    EXPECT_NEAR(profile.upper[51], 40.927, 0.5);

    const Profile fractions = diversityProfiles({{"", {20.9, 20.9, 0.9, 0}}}, true, task).at(0);
    EXPECT_EQ(fractions.value[1], 3);
    EXPECT_EQ(fractions.upper[1], 2);
}

} // namespace
