// Rose diagrams of directions.
#pragma once

#include "graphics/graphmodel.h"

struct RoseOptions {
    int nbins = 12;
    bool equalarea = false; // the count as area, not as radius
    bool halfonly = false;  // axes, followed by their opposites: only half of the classes show counts
    bool draw = true;       // else only count
    bool sectors = true;
    bool kernel = false; // a smooth density curve
    bool labels = false; // the counts
};

// Returns the largest class count. Angles in degrees; those outside 0 to 360 are wrapped into it.
int addrose(grcontext &g, num::Values angles, const RoseOptions &options);
