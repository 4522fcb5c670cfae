// Tells landmarks that were superimposed from those that still have their place and size.
#pragma once

#include "numerics/arrays.h"

#include <QString>

namespace morphometrics {

// A line for the latter, as these are then a part of the results; else empty.
QString notSuperimposed(const num::TarrayDD &shapes, int dimensions);

} // namespace morphometrics
