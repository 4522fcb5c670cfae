// Models of the abundances of species (Krebs 1989): the geometric series, Fisher's log series, the broken
// stick, and the log-normal distribution truncated at 0.5, by Cohen's (1961) method.
#pragma once

#include "models/points.h"
#include "numerics/context.h"

#include <optional>

namespace models {

enum class AbundanceModel { geometric, logSeries, brokenStick, logNormal };

struct AbundanceFit {
    std::vector<double> parameters; // k; alpha and x; none; mean and variance of log10
    TarrayD observed, model;        // of each rank, or the species of each octave
    Points curve;
    double chi2 = notAvailable, p = notAvailable; // over the classes that expect at least 2
    bool tooFewBins = false;
};

// The abundances are at least two, positive and descending.
AbundanceFit fitAbundances(Values abundances, AbundanceModel model, num::Context &context);

// Cohen's auxiliary function; nothing for a gamma that no truncated normal distribution has.
std::optional<double> THETA(double gamma);

} // namespace models
