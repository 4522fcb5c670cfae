// Tables of events by wells or sections hold a level, or 0 or nothing where the event was not observed.
#pragma once

#include "numerics/arrays.h"

namespace stratigraphy {

inline bool isObserved(double level) { return level != 0 && !num::isMissing(level); }

} // namespace stratigraphy
