// The direction of a smooth closed curve through the vertices of an outline. Between two vertices it changes
// quadratically with the arc length; at a vertex it is that of the circle through it and its neighbours.
#pragma once

#include "morphometrics/outlines/hanglespectrum.h"

namespace morphometrics {

struct TangentAngles {
    std::vector<double> angles; // NPTS, evenly along the curve from its first vertex
    int winding = 0;            // 1 for a simple counterclockwise loop
    bool sharpCorner = false;   // of more than 90 degrees
};

// No chord has the length 0.
TangentAngles tangentAngles(const Outline &vertices);

} // namespace morphometrics
