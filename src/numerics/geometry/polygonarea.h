// The area of a polygon.
#pragma once

#include "numerics/geometry/planegeometry.h"

namespace num {

// Negative when the polygon runs clockwise.
inline double signedArea(const std::vector<Point> &polygon) {
    double twice = 0;
    for (std::size_t i = 2; i < polygon.size(); ++i)
        twice += (polygon[i - 1].x - polygon[0].x) * (polygon[i].y - polygon[0].y)
               - (polygon[i].x - polygon[0].x) * (polygon[i - 1].y - polygon[0].y);
    return twice / 2;
}

} // namespace num
