/*
 * Ranks all values together and compares the mean ranks of the samples, first jointly and then in
 * pairs. The ranks stay in the order of pooling, sample after sample, which lets a moving pointer
 * cut out those of each sample. Dunn's comparisons reuse these mean ranks and their variance,
 * while Mann-Whitney ranks each pair afresh.
 */
#include "univariate/anova/kruskal.h"

#include "numerics/distributions/distributions.h"
#include "numerics/statistics/descriptive.h"
#include "univariate/samples/twosampletests.h"

namespace univariate {

KruskalWallis kruskal(const SampleValues &samples, num::Context &context) {
    const int k = samples.size();
    const num::TarrayD ranks = num::ranks(pooledSamples(samples)).rank;
    const double n = ranks.size(), rankVariance = num::variance(ranks);

    num::TarrayD meanRanks;
    double squares = 0;
    const double *first = ranks.begin();
    for (const num::TarrayD &sample : samples) {
        meanRanks.push_back(num::total({first, sample.size()}) / sample.size());
        squares += sample.size() * std::pow(meanRanks[meanRanks.size()] - (n + 1) / 2, 2);
        first += sample.size();
    }

    KruskalWallis test;
    // Without ties the variance of the ranks is n(n + 1) / 12 and both statistics agree. Samples
    // {1, 2} and {3, 4} have mean ranks 1.5 and 3.5, squares of 4 and h = 4 / (20 / 12) = 2.4.
    test.h = squares / (n * (n + 1) / 12);
    test.corrected = squares / rankVariance;
    test.p = num::pChiSquare(test.corrected, k - 1);

    test.dunn = test.mannWhitney = num::PairwiseTests(k);
    for (int i = 1; i <= k; ++i)
        for (int j = 1; j < i && !context.stopAsked(); ++j) {
            const int n1 = samples[i].size(), n2 = samples[j].size();
            const double z =
                std::abs(meanRanks[i] - meanRanks[j]) / std::sqrt((1.0 / n1 + 1.0 / n2) * rankVariance);
            test.dunn.set(i, j, z, num::pNormal(z));
            const RankSumTest pair = testRankSum(num::ranks(num::pooled(samples[i], samples[j])), n1);
            test.mannWhitney.set(i, j, pair.u, pair.p);
        }
    return test;
}

} // namespace univariate
