/*
 * Computes beta diversity from presences alone. The constructor packs each sample into a row of
 * bits, from which shared counts common taxa, and passes the totals to betaIndices; ofPair later
 * does the same for two samples from the stored bits and richness.
 */
#include "diversity/beta.h"

#include "numerics/statistics/descriptive.h"

#include <bit>
#include <cmath>

namespace diversity {

namespace {

// `richness` of each sample, the taxa by their `incidence`, and the gains and losses together.
BetaIndices betaIndices(num::Values richness, const AbundanceClasses &incidence, double turnover) {
    const double taxa = taxaIn(incidence), total = num::total(richness), steps = richness.size() - 1;
    if (taxa == 0) return {NAN, NAN, NAN, NAN, NAN, NAN, NAN, NAN};
    const double mean = total / richness.size(), richest = std::ranges::max(richness);

    double routledge = 0;
    // A sample without taxa is left out, as 0 times the logarithm of 0 would make the sum NaN.
    for (const double s : richness)
        if (s > 0) routledge -= s / total * std::log10(s / total);
    for (const auto &[samples, count] : incidence) routledge -= count * samples / total * std::log10(samples);
    if (routledge < 1e-13) routledge = 0; // what rounding leaves of equal samples

    const double whittaker = taxa / mean - 1, wilsonShmida = turnover / (2 * mean);
    // With a single sample steps is 0, and the measures divided by it are NaN.
    return {whittaker,
            whittaker / steps,
            turnover / 2,
            routledge,
            wilsonShmida,
            wilsonShmida / steps,
            (taxa / richest - 1) / steps,
            1 - richest / taxa};
}

} // namespace

BetaDiversity::BetaDiversity(const Samples &samples)
    : presences(static_cast<int>(samples.size()), samples.front().values.size() / 64 + 1) {
    double turnover = 0;
    int j = 0;
    for (const Sample &sample : samples) {
        ++j;
        // Taxon i has bit i % 64 of word i / 64 + 1, so taxon 64 is bit 0 of the second word.
        for (int i = 1; i <= sample.values.size(); ++i)
            presences[j][i / 64 + 1] |= std::uint64_t(sample.values[i] > 0) << i % 64;
        richness.push_back(shared(j, j));
        // Adds the taxa found in only one of two neighbours: 5 and 4 with 3 shared give 3.
        if (j > 1) turnover += richness[j - 1] + richness[j] - 2 * shared(j - 1, j);
    }
    ofAll = betaIndices(richness, classesOf(incidences(samples)), turnover);
}

BetaIndices BetaDiversity::ofPair(int i, int j) const {
    const double inBoth = shared(i, j), inOne = richness[i] + richness[j] - 2 * inBoth;
    return betaIndices(num::TarrayD{richness[i], richness[j]}, {{1, inOne}, {2, inBoth}}, inOne);
}

int BetaDiversity::shared(int i, int j) const {
    int count = 0;
    for (int word = 1; word <= presences.columns(); ++word)
        count += std::popcount(presences[i][word] & presences[j][word]);
    return count;
}

} // namespace diversity
