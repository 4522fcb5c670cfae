// The deformation that carries one configuration of landmarks onto another, as a grid.
#pragma once

#include "graphics/graphmodel.h"
#include "numerics/context.h"

struct GridArea { // of the source
    double xlo, ylo, xhi, yhi;
};

// Adds the cells between gridsize by gridsize nodes; `shade` colours them by how much they grow.
// False, and nothing added, when no spline carries the source (x1, y1) onto the target (x2, y2).
bool addtpsgrid(grcontext &g, num::Values x1, num::Values y1, num::Values x2, num::Values y2, bool shade,
                const GridArea &area, int gridsize, num::Context &context);
