/*
 * Estimates diversity indices with bootstrap limits. For each sample estimate computes the
 * observed indices, setPercentiles redraws the sample and takes percentiles, and centre moves them
 * about the observed value if asked. estimateIndices runs this over the samples and at last passes
 * the limits of Taxa and Shannon on for a warning; indicesWithoutLimits leaves all limits NaN.
 */
#include "diversity/indexlimits.h"

#include "diversity/resampling.h"
#include "numerics/memory.h"
#include "numerics/resampling/percentilelimits.h"
#include "numerics/statistics/descriptive.h"

namespace diversity {

namespace {

// The limits of the others follow from those of Taxa.
constexpr Index resampled[] = {Taxa,      Dominance,    Simpson,      Shannon, Evenness,
                               Brillouin, Equitability, BergerParker, Chao1};

void setPercentiles(IndexEstimates &estimates, num::Values abundances, const LimitOptions &options,
                    num::Task &task) {
    const double individuals = estimates.value[Individuals];
    Multinomial multinomial(abundances);
    ReplicateIndices indices(individuals, abundances.size(), options.unbiased);
    std::array<num::TarrayD, IndexCount> replicates;
    for (const Index index : resampled) replicates[index].reserve(options.replicates);
    for (int k = 1; k <= options.replicates && !task.stopAsked(); ++k) {
        // Each draw has as many individuals as the sample, a fraction cut off: 12.7 gives 12.
        const Indices replicate =
            indices.of(multinomial.draw(static_cast<std::int64_t>(individuals), task.random()));
        // An undefined index is left out, so its limits may rest on fewer replicates than those of
        // the others.
        for (const Index index : resampled)
            if (!std::isnan(replicate[index])) replicates[index].push_back(replicate[index]);
        task.progress(double(k) / options.replicates);
    }
    for (const Index index : resampled) {
        const num::Interval limits = num::percentileLimits(replicates[index], num::RankRule::OfCount);
        estimates.lower[index] = limits.lower;
        estimates.upper[index] = limits.upper;
    }
    // Runs after the loop above, which sets the limits of Taxa. With the individuals fixed, these
    // three indices rise with the number of taxa, so they need no replicates of their own.
    for (Indices *limit : {&estimates.lower, &estimates.upper}) {
        const double taxa = (*limit)[Taxa];
        (*limit)[Menhinick] = menhinick(taxa, num::total(abundances));
        (*limit)[Margalef] = margalef(taxa, individuals);
        (*limit)[FisherAlpha] = fisherAlpha(taxa, individuals);
    }
}

void centre(IndexEstimates &estimates) {
    for (const Index index : allIndices) {
        // Keeps the width but not the skew: a value of 10 with limits 6 and 9 gets 8.5 and 11.5.
        // NaN limits stay NaN.
        const double halfWidth = (estimates.upper[index] - estimates.lower[index]) / 2;
        estimates.lower[index] = estimates.value[index] - halfWidth;
        estimates.upper[index] = estimates.value[index] + halfWidth;
    }
}

IndexEstimates withoutLimits(num::Values abundances, bool unbiased) {
    IndexEstimates estimates;
    estimates.value = indicesOf(abundances, unbiased);
    estimates.lower.fill(NAN);
    estimates.upper.fill(NAN);
    return estimates;
}

IndexEstimates estimate(num::Values abundances, const LimitOptions &options, num::Task &task) {
    IndexEstimates estimates = withoutLimits(abundances, options.unbiased);
    // An empty sample has nothing to draw from, and its limits stay NaN.
    if (estimates.value[Individuals] > 0) setPercentiles(estimates, abundances, options, task);
    if (options.type == LimitType::Centered) centre(estimates);
    // Individuals isn't resampled, as all draws have the same number, so its limits are still NaN
    // here.
    estimates.lower[Individuals] = estimates.upper[Individuals] = estimates.value[Individuals];
    return estimates;
}

std::vector<SampleLimits> limitsOf(const std::vector<IndexEstimates> &estimates) {
    std::vector<SampleLimits> limits;
    for (const auto &[value, lower, upper] : estimates)
        limits.push_back(
            {{value[Taxa], lower[Taxa], upper[Taxa]}, {value[Shannon], lower[Shannon], upper[Shannon]}});
    return limits;
}

} // namespace

std::vector<IndexEstimates> indicesWithoutLimits(const Samples &samples, bool unbiased) {
    std::vector<IndexEstimates> all;
    for (const Sample &sample : samples) all.push_back(withoutLimits(sample.values, unbiased));
    return all;
}

std::vector<IndexEstimates> estimateIndices(const Samples &samples, const LimitOptions &options,
                                            num::Task &task) {
    std::vector<IndexEstimates> all;
    // Covers the replicates of one sample, as those of the one before are freed by then: 1000
    // replicates of 9 indices are 9000 numbers.
    if (!num::checkMemory(double(options.replicates) * std::size(resampled), task)) return all;
    for (const Sample &sample : samples) {
        // After a stop the result may have fewer entries than there are samples.
        if (task.stopAsked()) break;
        task.beginPart(static_cast<int>(all.size()) + 1, static_cast<int>(samples.size()));
        all.push_back(estimate(sample.values, options, task));
    }
    warnOfLowLimits(limitsOf(all), task);
    return all;
}

} // namespace diversity
