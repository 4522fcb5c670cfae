/*
 * Computes Hill's diversity numbers over a range of orders, with percentile limits on request.
 * diversityProfiles() goes through the samples one by one; setLimits() draws multinomial
 * replicates of a sample and passes them through the same hillProfile() as the sample itself.
 * Arrays over the orders count from 1, so order q stands at place 1 + 25 q.
 */
#include "diversity/profiles.h"

#include "diversity/resampling.h"
#include "numerics/resampling/percentilelimits.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"

#include <climits>

namespace diversity {

namespace {

constexpr int stepsPerUnit = 25;
constexpr int replicateCount = 2000;

void setLimits(Profile &profile, num::Values abundances, num::Task &task) {
    // Set first, so the limits have their full length and read as missing if there is nothing to
    // draw or the repetition is broken off.
    profile.lower = profile.upper = num::TarrayD(profileLength, num::missing);
    const num::TarrayD counts = truncated(abundances);
    const auto n = static_cast<std::int64_t>(num::total(counts));
    if (n == 0) return;

    struct Resampling {
        // Drawing changes the generator, so it is kept with the sampler in a state of its own
        // rather than shared between parallel replicates.
        Multinomial sample;
        num::Random random;
    };
    num::TarrayDD replicates(profileLength, replicateCount);
    const auto seed = [&](Resampling &own) { own.random.setseed(task.clockRandom().upTo(INT_MAX)); };
    const auto resample = [&](int k, Resampling &own) {
        const num::TarrayD replicate = hillProfile(own.sample.draw(n, own.random));
        // Stored by order first, which hands percentileLimits() all replicates of one order as a
        // row. A replicate writes just its own place k.
        for (int order = 1; order <= profileLength; ++order) replicates[order][k] = replicate[order];
    };
    if (!num::repeatInParallel(replicateCount, Resampling{Multinomial(counts), num::Random()}, task, seed,
                               resample))
        return;
    for (int order = 1; order <= profileLength; ++order) {
        const num::Interval limits = num::percentileLimits(replicates[order], num::RankRule::OfCount);
        profile.lower[order] = limits.lower;
        profile.upper[order] = limits.upper;
    }
}

std::vector<SampleLimits> limitsOf(const std::vector<Profile> &profiles) {
    std::vector<SampleLimits> limits;
    for (const auto &[value, lower, upper] : profiles) {
        // Order 0 is the number of taxa, at place 1. Order 1 is exp(H), at place 26, so its
        // logarithm gives back Shannon's H.
        constexpr int richness = 1, shannon = 1 + stepsPerUnit; // orders 0 and 1
        limits.push_back({{value[richness], lower[richness], upper[richness]},
                          {std::log(value[shannon]), std::log(lower[shannon]), std::log(upper[shannon])}});
    }
    return limits;
}

} // namespace

num::TarrayD profileOrders() {
    num::TarrayD orders(profileLength);
    for (int k = 1; k <= profileLength; ++k) orders[k] = (k - 1.0) / stepsPerUnit;
    return orders;
}

num::TarrayD hillProfile(num::Values abundances) {
    const double total = num::total(abundances);
    struct Power {
        double sum, step; // p^order of all taxa of a class, and what takes it to the next order
    };
    std::vector<Power> powers;
    double entropy = 0;
    for (const auto &[abundance, taxa] : classesOf(abundances)) {
        const double logp = std::log(abundance) - std::log(total);
        // Taxa of equal abundance are handled as one class, which adds its p ln p as many times as
        // it has taxa.
        entropy -= taxa * abundance / total * logp;
        // Starts at order 0, where p^0 = 1 makes the sum the number of taxa; the step is p^(1/25).
        powers.push_back({taxa, std::exp(logp / stepsPerUnit)});
    }
    num::TarrayD profile = profileOrders();
    for (double &value : profile) {
        const double order = value;
        double sum = 0;
        // Adds the power for this order and moves on to the next by one multiplication instead of
        // a pow() per class. The orders must therefore be taken in sequence, none skipped, order 1
        // included.
        for (Power &power : powers) sum += std::exchange(power.sum, power.sum * power.step);
        // At order 1 the exponent would be infinite, and the limit is exp(H). The comparison is
        // exact, since 25 / 25 is 1. Two equal taxa at order 2 give the sum 0.5 and 0.5^-1 = 2.
        value = order == 1 ? std::exp(entropy) : std::pow(sum, 1 / (1 - order));
    }
    return profile;
}

std::vector<Profile> diversityProfiles(const Samples &samples, bool withLimits, num::Task &task) {
    std::vector<Profile> profiles;
    for (const Sample &sample : samples) {
        // After a stop the result holds fewer profiles than there are samples.
        if (task.stopAsked()) break;
        profiles.push_back({hillProfile(sample.values), {}, {}});
        task.beginPart(static_cast<int>(profiles.size()), static_cast<int>(samples.size()));
        if (withLimits) setLimits(profiles.back(), sample.values, task);
    }
    if (withLimits) warnOfLowLimits(limitsOf(profiles), task);
    return profiles;
}

} // namespace diversity
