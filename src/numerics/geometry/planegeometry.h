// Points in the plane, numbered from 0, and their convex hull.
#pragma once

#include "numerics/arrays.h"

#include <vector>

namespace num {

struct Point {
    double x = 0, y = 0;
    bool operator==(const Point &) const = default;
};

// The vertices of the convex hull of the points known in both coordinates, counter-clockwise from the
// lowest point. Points on one line give the two ends.
std::vector<Point> convexhull(Values x, Values y);

// Whether they lie on one line but for rounding, which can hide that from an elimination.
bool areOnOneLine(Values x, Values y);

// Whether a point lies in or on a counter-clockwise convex polygon. One without vertices bounds nothing.
bool insideconvex(const std::vector<Point> &polygon, double px, double py);

} // namespace num
