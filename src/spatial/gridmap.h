// Values on a grid as a colour map.
#pragma once

#include "graphics/graphmodel.h"
#include "spatial/mapgrid.h"

namespace spatial {

inline bool hasColdHotMap(const grcontext &g) { return g.colorscheme == 0; }
inline bool hasGreyMap(const grcontext &g) { return g.colorscheme == 1; }

// Adds the map, and takes the grid's extent as the viewport. What lies outside a hull that isn't empty stays
// white, and counts for neither the colour scale nor the contours.
void addgridmap(grcontext &g, const MapGrid &grid, const num::TarrayDD &values, const PointPattern &hull,
                bool contours);

} // namespace spatial
