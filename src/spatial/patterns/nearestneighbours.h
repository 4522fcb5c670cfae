// The nearest-neighbour test of Clark and Evans (1954), two-sided, on a torus or with the edge correction of
// Donnelly (1978). Torus and perimeter are those of the bounding box, whatever the estimate of the area.
#pragma once

#include "numerics/context.h"
#include "spatial/pointpattern.h"

namespace spatial {

enum class AreaEstimate { ConvexHull, Rectangle };
enum class EdgeCorrection { None, WrapAround, Donnelly };

struct NearestNeighbours {
    EdgeCorrection correction;
    double area;
    num::TarrayD nndists;    // from each point to its nearest neighbour
    num::TarrayD directions; // from the neighbour to the point: 0..180 degrees
    double dmean, delta;     // the mean distance, observed and expected
    double R, Z, p;
};

double patternArea(const PointPattern &points, AreaEstimate estimate);

// At least two points and an area above 0. Of equally near points the first is the neighbour.
NearestNeighbours nearestNeighbours(const PointPattern &points, double area, EdgeCorrection correction,
                                    num::Context &context);

} // namespace spatial
