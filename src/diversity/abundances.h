// What is analysed here: the abundances of the taxa in each sample, none below 0 or missing.
#pragma once

#include "document/handover.h"
#include "numerics/context.h"
#include "numerics/resampling/bootstrap.h"

namespace diversity {

QStringList namesOf(const Samples &samples);

// Whole individuals are counted exactly up to here; those that are drawn one by one are fewer.
inline constexpr double mostCounted = 9e15;
inline constexpr double mostDrawn = 1e8;

num::TarrayD truncated(num::Values abundances);
bool hasFractions(const Sample &sample);
// The line about whole percentages, which would count as individuals. One sample may well have 100 of these.
QString seemPercentages(const Samples &samples);
// Says when abundances are no whole individuals, as bootstrap limits need them.
void warnOfInvalidLimits(const Samples &samples, num::Context &context);
num::TarrayD incidences(const Samples &samples); // for each taxon, the samples it is present in

// The taxa present, those of equal abundance together, the rarest first.
struct AbundanceClass {
    double abundance, taxa;
};
using AbundanceClasses = std::vector<AbundanceClass>;
AbundanceClasses classesOf(num::Values abundances);
double taxaIn(const AbundanceClasses &classes);
double taxaWith(const AbundanceClasses &classes, double abundance);

} // namespace diversity
