// The regular grid over a pattern of points on which densities and surfaces are computed.
#pragma once

#include "spatial/pointpattern.h"

namespace spatial {

// The square about the points' centre whose side is 1.05 times their width or height.
PatternBox boundgridding(const PointPattern &points);

// The outer nodes lie on the edges of the extent; row 1 is at the top.
struct MapGrid {
    PatternBox extent;
    int rows = 0, columns = 0; // at least 2

    double x(int column) const { return extent.minx + (column - 1) * extent.width() / (columns - 1); }
    double y(int row) const { return extent.miny + (rows - row) * extent.height() / (rows - 1); }

    // A picture gives each node a cell of the extent: whether the middle of that cell is within the hull.
    bool showsWithin(const PointPattern &hull, int row, int column) const;
};

} // namespace spatial
