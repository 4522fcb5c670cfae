// Tells landmark shapes that were superimposed.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Whether shapes of these sizes were fitted: all have one size, or that at which each is closest to the mean.
// The shapes are centred and of size 1.
bool areFittedSizes(Values sizes, const TarrayDD &unitShapes);

} // namespace num
