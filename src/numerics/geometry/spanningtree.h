// The minimum spanning tree of points in the plane.
#pragma once

#include "numerics/geometry/planegeometry.h"

#include <vector>

namespace num {

struct TreeEdge {
    int i, j; // numbers of points, from 0; i < j
    double d; // the length
};

// The shortest edges that connect all points, in ascending order: one less than there are points.
std::vector<TreeEdge> spanningtree(const std::vector<Point> &points);

} // namespace num
