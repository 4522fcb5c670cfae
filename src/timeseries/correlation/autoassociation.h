// The autoassociation of a sequence of states (Sackin and Merriam 1969): for each lag up to half its length
// the share of the known pairs that are equal.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace timeseries {

struct Autoassociation {
    double expected = 0;
    num::TarrayD association, p; // from lag 0 on; missing where undefined
    int neighbours = 0;          // known pairs at lag 1
};

// Gives the p values of chi-square against the share expected by chance.
Autoassociation autoassoc(num::Values x, num::Context &context);

inline constexpr int longestExactSequence = 40;

// Gives as p the share of all arrangements in which no state follows itself that are at least as associated.
// Missing values are arranged as one more state.
Autoassociation norep_perm(num::Values x, num::Context &context);

// Why that fails: there is no such arrangement, or more than 10^9. Else null.
const char *exactTestObstacle(num::Values x);

} // namespace timeseries
