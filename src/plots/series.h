// What the windows that draw whole columns share.
#pragma once

#include "numerics/arrays.h"

// Decimal logarithms; 0 for values without one.
void takelogarithms(num::MutableValues y);

// Each value becomes the mean of itself and its two neighbours; it stands in for one that is missing.
void average3(num::MutableValues y);
