// The up to seven columns of a smoothing spline: x, y, the deviations of y, the x to interpolate at, the two
// bounds of x, and the deviations of y for the bootstrap.
#pragma once

#include "models/smoothing/splinevalidation.h"
#include "windows/selecteddata.h"

namespace models {

struct SplineSelection : SplineData {
    DataRows rows;
    WeightedPoints merged;
    int ncols = 0;
};

std::optional<SplineSelection> getsplinecolumns();

} // namespace models
