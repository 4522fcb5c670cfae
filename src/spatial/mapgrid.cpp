/*
 * Lays out the square for a grid and tests its picture cells against a hull.
 */
#include "spatial/mapgrid.h"

namespace spatial {

PatternBox boundgridding(const PointPattern &points) {
    const PatternBox box = PatternBox::around(points);
    const double size = std::max(box.width(), box.height());
    // Points that coincide have no size; a side of 1 keeps the grid from collapsing.
    const double side = size > 0 ? 1.05 * size : 1;
    return box.resized(side, side);
}

bool MapGrid::showsWithin(const PointPattern &hull, int row, int column) const {
    // With 4 columns over a width of 8, the first cell's middle lies 1 from the left edge, though
    // its node lies on it.
    return num::insideconvex(hull, extent.minx + (column - 0.5) * extent.width() / columns,
                             extent.miny + (rows - row + 0.5) * extent.height() / rows);
}

} // namespace spatial
