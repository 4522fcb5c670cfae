// Distances between the events of an optimum sequence (Agterberg & Nel 1982b): weighted means of differences
// between normal deviates of the pair scores. A pair that has one order in all wells gets the deviate 1.645.
#pragma once

#include "stratigraphy/rasc/ranking.h"

#include <optional>

namespace stratigraphy::rasc {

struct Step { // from one event to the next
    static constexpr double undefinedStdev = 999.9999;

    int ssize = 0;              // informative pairs
    double wgt = 0;             // the sum of their weights
    double st = undefinedStdev; // the distance's standard deviation
};

struct Scaling {
    num::TarrayI ircode; // the columns in scaled order
    num::TarrayD qdar;   // their distances from the first

    // There is no step after the last event, and where the last pass has sorted two events next to each
    // other.
    num::Vector<std::optional<Step>> steps;
    int iterations = 0;
};

Scaling scale(const num::TarrayDD &wells, const Ranking &ranking, const Options &options);

// Spearman's correlation of the two orders. On sparse wells the passes can drift far from a sound ranking.
double agreement(const Ranking &ranking, const Scaling &scaling);
inline constexpr double leastAgreement = 0.85;

} // namespace stratigraphy::rasc
