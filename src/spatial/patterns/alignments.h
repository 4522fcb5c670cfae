// Points whose neighbours within a radius lie along one axis: Rayleigh's test on doubled angles (Mardia and
// Jupp 2000), around each point that is at least the radius inside the bounding box.
#pragma once

#include "numerics/context.h"
#include "spatial/pointpattern.h"

namespace spatial {

struct AlignmentOptions {
    double radius = 0;
    double alpha = 0.1;
    bool dispersionFilter = false; // the neighbours' mean distance must be near 2/3 of the radius
};

struct PointAlignment {
    num::Point point;
    double direction; // at least 0, below 180 degrees
};

std::vector<PointAlignment> findAlignments(const PointPattern &points, const AlignmentOptions &options,
                                           num::Context &context);

} // namespace spatial
