// Sums of normal curves, as in kernel density estimates, and the points at which curves with peaks are drawn.
#pragma once

#include "numerics/arrays.h"

#include <vector>

namespace num {

struct NormalCurve { // of area 1
    double mean, stdev;
};

// The ends of so many equal segments, and points between them wherever a curve is too narrow for these.
TarrayD curvepoints(double from, double to, int segments, const std::vector<NormalCurve> &curves);

// The sum of the curves at each of the ascending points.
TarrayD sumofcurves(const TarrayD &points, const std::vector<NormalCurve> &curves);

} // namespace num
