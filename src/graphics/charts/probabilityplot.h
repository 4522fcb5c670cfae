// Normal probability plots: ascending values against what a normal sample would have in their places.
#pragma once

#include "graphics/graphmodel.h"

num::TarrayD normalOrderMedians(int n); // after Filliben (1975)

// The line runs through the means of both, with the ratio of their standard deviations as slope; for two or
// more values.
void addprobabilityline(grcontext &g, Layer layer, Argb color, num::Values medians, num::Values values);
