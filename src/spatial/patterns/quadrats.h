// Morisita's (1959) index of dispersion of counts in quadrats, standardized after Smith-Gill (1975).
// Both tests are two-sided.
#pragma once

#include "numerics/context.h"
#include "numerics/resampling/random.h"

#include <cmath>

namespace spatial {

// All NaN unless there is more than one individual.
struct Dispersion {
    double morisita = NAN;
    double F = NAN, p = NAN, permutationP = NAN;
    double uniformIndex = NAN, clumpedIndex = NAN, standardized = NAN;
};

// At least three counts, none of them negative.
Dispersion quadratDispersion(num::Values counts, num::ClockRandom &random, num::Context &context);

} // namespace spatial
