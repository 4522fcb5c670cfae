// Expected values: R with vegan (rarefy, specaccum, specpool, betadiver, taxondive).
#include "bci.h"
#include "diversity/beta.h"
#include "diversity/quadratrichness.h"
#include "diversity/rarefaction.h"
#include "numerics/vectors.h"

#include <gtest/gtest.h>

using namespace diversity;
using enum RarefactionVariance;

namespace {

void expectPoint(const RarefactionPoints &curve, int j, double size, double taxa, double deviation) {
    EXPECT_EQ(curve.size[j], size);
    EXPECT_NEAR(curve.taxa[j], taxa, 1e-6) << size;
    EXPECT_NEAR(curve.deviation[j], deviation, 1e-6) << size;
}

TEST(Rarefaction, OfIndividuals) {
    num::Task task;
    const RarefactionCurve curve = rarefyIndividuals(bci(1), Conditional, false, task).at(0);
    expectPoint(curve, 1, 1, 1, 0);
    expectPoint(curve, 2, 2, 1.976809684, 0.150507560);
    expectPoint(curve, 101, 101, 48.511412557, 3.297593468);
    expectPoint(curve, 447, 447, 92.9308035714, 0.2537878698);
    expectPoint(curve, 448, 448, 93, 0);
    expectPoint(rarefyIndividuals(bci(1), Unconditional, false, task).at(0), 101, 101, 48.511412557,
                3.569717514);
}

TEST(Rarefaction, TheLargestSampleSetsTheStep) {
    num::Task task;
    const RarefactionCurves curves =
        rarefyIndividuals({{"", {3e6, 5e5, 100, 7, 1, 1}}, {"", {5, 5}}}, Conditional, false, task);
    EXPECT_EQ(curves.at(0).size.size(), 361);
    expectPoint(curves[0], 110, 1'000'001, 4.4765390623, 0.7028706029);
    expectPoint(curves[0], 361, 3'500'109, 6, 0); // each curve ends at its sample's own size
    ASSERT_EQ(curves.at(1).size.size(), 10);      // and has a shape
    expectPoint(curves[1], 2, 2, 1.5555555556, 0.4969039950);
    expectPoint(curves[1], 10, 10, 2, 0);

    rarefyIndividuals({{"", {1e12, 1, 1}}}, None, true, task);
    EXPECT_TRUE(task.failed());
}

// The second sample: sums of hypergeometric probabilities (dhyper).
TEST(Rarefaction, LogAxesHaveSmallSizesOfALargeSample) {
    num::Task task;
    Sample all{"", num::TarrayD(225)};
    for (const Sample &plot : bci()) num::addScaled(all.values, 100, plot.values);
    const Samples samples{all, {"", {3e6, 2e6, 5e5, 1e5, 1e4, 1e3, 100, 7, 1, 1}}, {"", {0, 0}}};
    EXPECT_TRUE(lackSmallSizes(rarefyIndividuals(samples, None, false, task)));
    EXPECT_FALSE(lackSmallSizes(rarefyIndividuals(bci(), None, false, task)));

    const auto curves = rarefyForLogAxes(samples, Conditional, task);
    const auto expectAt = [&](std::size_t sample, double size, double taxa, double deviation) {
        const num::TarrayD &sizes = curves.at(sample).size;
        const auto at = static_cast<int>(std::ranges::find(sizes, size) - sizes.begin()) + 1;
        expectPoint(curves[sample], at, size, taxa, deviation);
    };
    expectAt(0, 10, 8.9620726118, 0.9384313182);
    expectAt(0, 88, 46.8388484066, 3.5982519846);
    expectAt(0, 105, 52.0597762522, 3.8136699295);
    expectAt(1, 10, 2.7783288706, 0.6225166389);
    expectAt(1, 88, 3.9568060071, 0.5509179345);
    EXPECT_EQ(curves.at(2).size.size(), 0);
}

TEST(Rarefaction, OfSamples) {
    num::Task task;
    const RarefactionCurve curve = rarefySamples(bci(), task);
    expectPoint(curve, 1, 1, 90.78, 5.069753415);
    expectPoint(curve, 25, 25, 208.169590429, 3.815045649);
    expectPoint(curve, 50, 50, 225, 3.290278917);
}

TEST(QuadratRichness, EstimatesAndReplicates) {
    num::Task task;
    const QuadratRichness richness = estimateRichness(bci(), task);
    const RichnessEstimates expected{235.29, 245.58, 247.8722449, 235.6861675};
    for (std::size_t i = 0; i < EstimatorCount; ++i) EXPECT_NEAR(richness.estimate[i], expected[i], 1e-6);
    EXPECT_NEAR(richness.deviation[Chao2], 6.042261166, 1e-8);
    // specpool subtracts Q1/m where the jackknife has Q1^2/m; its sum of squares is 33.
    EXPECT_NEAR(richness.deviation[Jackknife1], std::sqrt(0.98 * (33 - 21 * 21 / 50.0)), 1e-9);
    EXPECT_NEAR(richness.replicateMean[Jackknife1], 228.93, 0.7);
    EXPECT_NEAR(richness.replicateDeviation[Jackknife2], 10.22, 0.7);

    // Without duplicates: Chao 2 is 3 + 3/2, its variance 3/2 + 75/16 - 81/72.
    EXPECT_NEAR(estimateRichness({{"", {1, 1, 0}}, {"", {0, 0, 1}}}, task).deviation[Chao2], 2.25, 1e-12);
}

TEST(Beta, OfAllSamplesAndOfAPair) {
    const BetaDiversity beta(bci());
    const BetaIndices all{1.478519498, 0.0301738673, 1370,          0.2383088581,
                          15.09142983, 0.3079883639, 0.02171877925, 0.5155555556};
    const BetaIndices pair{0.2768361582, 0.2768361582, 24.5,         0.1905949129 / std::log(10),
                           0.2768361582, 0.2768361582, 0.2150537634, 0.1769911504};
    for (std::size_t i = 0; i < all.size(); ++i) {
        EXPECT_NEAR(beta.global()[i], all[i], 1e-8) << i;
        EXPECT_NEAR(beta.ofPair(2, 1)[i], pair[i], 1e-8) << i;
    }
    EXPECT_EQ(beta.ofPair(3, 3), BetaIndices{});
}

TEST(Distinctness, WithLevelsThatAreNotNested) {
    Samples plots = bci();
    for (std::size_t j = 2; j < plots.size(); ++j) // only their individuals are needed
        for (int i = 1; i <= 225; ++i) plots[1].values[i] += plots[j].values[i];
    plots.resize(2);
    num::Task task;
    const Distinctness first = taxonomicDistinctness(plots, bciLevels(), task).at(0).value();
    EXPECT_NEAR(first.diversity, 3.670331975, 1e-8);
    EXPECT_NEAR(first.distinctness, 3.757468867, 1e-8);
    EXPECT_NEAR(first.diversityLimits.lower, 3.6424, 0.004);
    EXPECT_NEAR(first.diversityLimits.upper, 3.6777, 0.004);
    EXPECT_NEAR(first.distinctnessLimits.lower, 3.7497, 0.002);
    EXPECT_NEAR(first.distinctnessLimits.upper, 3.7709, 0.002);
}

} // namespace
