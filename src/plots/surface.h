// Surfaces of the 3D plots.
#pragma once

#include "graphics/scene/scene3d.h"
#include "numerics/arrays.h"

namespace plots {

// The values of a block as heights over its rows (x) and columns (z): 40 units along the longer side, 19
// high, around the origin. Cells at missing values stay open.
scene3d::Mesh heightSurface(const num::TarrayDD &heights);

// A surface through points given as groups of three columns (x, y, z), in their true proportions: 1 unit
// along the longest side, around the origin.
scene3d::Mesh parametricSurface(const num::TarrayDD &points);

} // namespace plots
