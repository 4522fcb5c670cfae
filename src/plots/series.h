// What several plot windows do with columns of values.
#pragma once

#include "numerics/arrays.h"

// Decimal logarithms; 0 for values without one.
void takelogarithms(num::MutableValues y);

// Each value becomes the mean of itself and its two neighbours; it stands in for one that is missing.
void average3(num::MutableValues y);

// The rows in which neither is missing, those with the largest z first: small bubbles are drawn on large
// ones.
num::TarrayI largestfirst(num::Values x, num::Values z);
