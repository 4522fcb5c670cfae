// Expected values: R's optim and uniroot, vegan's fisher.alpha and rad.null, and Cohen's (1961) table.
#include "models/abundance.h"
#include "models/data.h"
#include "models/mixture.h"

using namespace models;
using enum AbundanceModel;

namespace {

// Gives the fit what it works on: the species that are present, from the most to the least
// abundant. A count of 0 would otherwise take up a rank.
AbundanceFit fitted(const TarrayD &counts, AbundanceModel model) {
    TarrayD present;
    for (double count : counts)
        if (count > 0) present.push_back(count);
    std::sort(present.begin(), present.end(), std::greater());
    num::Context context;
    return fitAbundances(present, model, context);
}

MixtureFit mixtureOf(const TarrayD &values, MixtureModel model, int groups = 2) {
    num::Task task({num::Random(), num::ClockRandom(1)});
    MixtureFit fit = fitMixture(values, model, groups, task);
    // The random starts decide which group comes first, so the groups are put in order of their
    // means before a test picks them by index.
    std::ranges::sort(fit.groups, {}, &MixtureGroup::mean);
    return fit;
}

} // namespace

TEST(Abundance, ModelsOfTheTreesOfBarroColorado) {
    const TarrayD plot = dataColumn("models/trees", 1);
    EXPECT_TRUE(agree({fitted(plot, geometric).parameters[0]}, {0.03465}, 2e-4));
    const AbundanceFit series = fitted(plot, logSeries), stick = fitted(plot, brokenStick);
    EXPECT_TRUE(agree({series.parameters[0], series.model[1], series.model[93], series.chi2},
                      {35.6729741, 33.4898169, 0.600362167, 6.29265005}, 1e-5));
    // The index of model is the rank, from 1. The broken stick gives the last of 93 species 448 /
    // 93^2 = 0.0518 of the 448 trees.
    EXPECT_TRUE(agree({stick.model[1], stick.model[93], stick.chi2}, {24.6408761, 0.0517978957, 20.9734353}));
    const AbundanceFit normal = fitted(dataColumn("models/trees", 2), logNormal);
    EXPECT_TRUE(agree({normal.parameters[0], normal.parameters[1]}, {1.313, 0.6913}, 4e-4));
}

TEST(Abundance, ExtremeRatiosOfIndividualsToSpecies) {
    TarrayD rare(100, 1);
    std::fill_n(rare.begin(), 20, 2);
    // 80 species with one individual and 20 with two make 120 individuals: 282.33 * ln(1 + 120 /
    // 282.33) = 100 species.
    EXPECT_TRUE(agree({fitted(rare, logSeries).parameters[0]}, {282.33}, 1e-4));
    const double alpha = fitted({1e9, 1e6, 1}, logSeries).parameters[0];
    // Puts alpha back into its own equation, which must return the three species.
    EXPECT_NEAR(alpha * std::log1p(1001000001 / alpha), 3, 1e-9);
    EXPECT_TRUE(agree({*THETA(0.2), *THETA(0.5), *THETA(0.8)}, {0.02236, 0.5989, 5.33}, 1e-3));
    EXPECT_GT(*THETA(0.9), 9.2);
    // There is no finite result at 1, so the optional is empty.
    EXPECT_FALSE(THETA(1));
}

TEST(Mixture, AgreesWithDirectMaximisation) {
    const MixtureFit normal = mixtureOf(dataColumn("faithful", 1), MixtureModel::normal);
    const MixtureGroup &brief = normal.groups[0], &lasting = normal.groups[1];
    EXPECT_TRUE(
        agree({brief.proportion, brief.mean, lasting.mean, brief.stdev, lasting.stdev, normal.logLikelihood},
              {0.348404652, 2.0186078, 4.27334339, 0.235621748, 0.437063161, -26.4087595}, 1e-5));
    const MixtureFit counts = mixtureOf({0, 1, 1, 2, 5, 190, 200, 230}, MixtureModel::poisson);
    // The groups separate cleanly: 9 / 5 = 1.8 for the first five counts and 620 / 3 for the other
    // three.
    EXPECT_TRUE(agree({counts.groups[0].mean, counts.groups[1].mean, counts.logLikelihood},
                      {1.8, 620 / 3.0, 2676.28403}));
    // Groups count from 1 here. The probability of 5000 is too small for a double in both groups,
    // so they can't be told apart without logarithms.
    EXPECT_EQ(counts.likeliestGroup(5000), 2);
    const MixtureFit weights = mixtureOf(dataColumn("models/mammals", 1), MixtureModel::exponential);
    EXPECT_TRUE(agree({weights.groups[1].mean, weights.logLikelihood}, {600.828883, -257.61093}, 1e-5));
}

TEST(Mixture, AGroupOnASingleValueIsNoFit) {
    const MixtureFit sepals =
        mixtureOf(dataColumn("iris", 1), MixtureModel::normal, 3); // 19 of 20 starts end so
    EXPECT_NEAR(sepals.logLikelihood, -37.2505, 0.001);
    // With two different values each group could shrink onto one of them, with no spread and a
    // likelihood without bound. No groups are returned then.
    EXPECT_TRUE(mixtureOf({1, 1, 1, 1, 2, 2, 2}, MixtureModel::normal).groups.empty());
}
