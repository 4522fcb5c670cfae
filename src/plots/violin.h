#pragma once

#include "graphics/graphmodel.h"

namespace plots {

// The kernel density of the values as the width of a shape centred on `position`; nothing when all are equal.
void addviolin(grcontext &g, num::Values x, double position);

} // namespace plots
