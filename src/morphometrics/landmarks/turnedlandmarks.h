// All 2D landmarks of a selection turned about their common centre, which comes to the origin, then mirrored.
#pragma once

#include "document/edit.h"

namespace morphometrics {

enum class LandmarkFlip { None, TopBottom, LeftRight };

// Positive angles turn counterclockwise.
EditResult turnedLandmarks(const Sheet &sheet, const Tmyarray &selected, double degrees, LandmarkFlip flip);

} // namespace morphometrics
