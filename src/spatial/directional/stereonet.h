// The parts of a stereonet. Points and arcs are given on the net of radius 1.
#pragma once

#include "graphics/graphmodel.h"
#include "numerics/geometry/planegeometry.h"

namespace spatial {

inline constexpr double netRadius = 90; // in the graph

void DrawNetFrame(grcontext &g);
void addnetpoint(grcontext &g, Argb color, const num::Point &at, const QString &symbol, const QString &name,
                 bool labelled);
void addnetarc(grcontext &g, Argb color, const std::vector<num::Point> &arc);
void addnetcross(grcontext &g, Argb color, const num::Point &at);

// The densities are those at nodes from edge to edge of the square around the net.
void mapGrid(grcontext &g, const num::TarrayDD &density);
void ContourGrid(grcontext &g, const num::TarrayDD &density, Argb color); // at 2, 4, 6 ...

} // namespace spatial
