// A sample of directions as a rose or as arrows, on a polar grid.
#pragma once

#include "graphics/charts/pointplot.h"
#include "spatial/directional/circularonesample.h"

namespace spatial {

enum class RoseGrid { None, Coarse, Fine };

struct RosePlotOptions {
    int bins = 10;
    bool arrows = false;
    RoseGrid grid = RoseGrid::Fine;
    bool equalArea = false, mean = false, kernel = false, counts = false;
};

// Sets the viewport too. The colours are those of the arrows.
void addroseplot(grcontext &g, const CircularSample &sample, Colors colors, const RosePlotOptions &options);

// For plots within a circle about the origin: no axes and no frame; a viewport that leaves room around it.
void setroundstyle(grcontext &g);
void setroundview(grcontext &g, double radius);

} // namespace spatial
