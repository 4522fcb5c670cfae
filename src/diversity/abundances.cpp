/*
 * Prepares abundances for the analyses. It checks whether they can pass for counts of individuals,
 * with messages for fractions and for likely percentages, and condenses them into incidences or
 * into classes of equal abundance. The functions keep no state.
 */
#include "diversity/abundances.h"

#include "document/wording.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>

namespace diversity {

QStringList namesOf(const Samples &samples) {
    QStringList names;
    for (const Sample &sample : samples) names.append(sample.name);
    return names;
}

num::TarrayD truncated(num::Values abundances) {
    num::TarrayD counts(abundances);
    for (double &count : counts) count = std::trunc(count);
    return counts;
}

bool hasFractions(const Sample &sample) { return truncated(sample.values) != sample.values; }

QString seemPercentages(const Samples &samples) {
    const auto sumsTo100 = [](const Sample &sample) {
        // The tolerance allows for rounding: three taxa of 33 sum to 99 and pass.
        return std::abs(num::total(sample.values) - 100) <= 5;
    };
    // Fractions rule this out because warnOfInvalidLimits has a notice of its own for them.
    if (samples.size() < 2 || !std::ranges::all_of(samples, sumsTo100)
        || std::ranges::any_of(samples, hasFractions))
        return {};
    return "Every column sums to about 100: if these are percentages, limits and p values mean nothing";
}

void warnOfInvalidLimits(const Samples &samples, num::Context &context) {
    if (std::ranges::any_of(samples, hasFractions))
        context.notice("Noninteger species counts - bootstrapping invalidated");
    notice(context, seemPercentages(samples));
}

num::TarrayD incidences(const Samples &samples) {
    // The first sample sets the number of taxa, so there must be one, and the others need the same
    // taxa in the same order.
    num::TarrayD counts(samples.front().values.size());
    for (const Sample &sample : samples)
        for (int i = 1; i <= counts.size(); ++i) counts[i] += sample.values[i] > 0;
    return counts;
}

AbundanceClasses classesOf(num::Values abundances) {
    std::vector<double> present;
    present.reserve(static_cast<std::size_t>(abundances.size()));
    std::ranges::copy_if(abundances, std::back_inserter(present), [](double x) { return x > 0; });
    std::ranges::sort(present);
    AbundanceClasses classes;
    for (const double x : present) {
        // Equal abundances are neighbours after sorting, so the last class is the only candidate:
        // 3, 0, 1, 3 gives {1, 1} and {3, 2}.
        if (classes.empty() || classes.back().abundance != x) classes.push_back({x, 0});
        ++classes.back().taxa;
    }
    return classes;
}

double taxaIn(const AbundanceClasses &classes) {
    double taxa = 0;
    for (const AbundanceClass &equals : classes) taxa += equals.taxa;
    return taxa;
}

double taxaWith(const AbundanceClasses &classes, double abundance) {
    const auto found = std::ranges::find(classes, abundance, &AbundanceClass::abundance);
    return found == classes.end() ? 0 : found->taxa;
}

} // namespace diversity
