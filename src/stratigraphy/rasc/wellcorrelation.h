// One well against the scaled sequence: its events as points, and their line of correlation.
#pragma once

#include "stratigraphy/rasc/scaling.h"

namespace stratigraphy::rasc {

struct Axes {
    bool scaled = false; // x is the distance along the scale, not the position
    bool ranked = false; // y is the level's rank among the well's different levels
};

struct WellPoints { // in the order of the sequence
    num::TarrayI events;
    num::TarrayD x, y;
};
WellPoints wellPoints(num::Values well, const Scaling &scaling, Axes axes);

struct LineOfCorrelation {
    double centre, a1, a2, a3; // of powers of x - centre

    double operator()(double x) const { return a1 + (x - centre) * (a2 + (x - centre) * a3); }
};

// A parabola by least squares, or a straight line when that would turn between the points. Nothing without
// two different x.
std::optional<LineOfCorrelation> fitquad(const WellPoints &points);

num::TarrayD residuals(const WellPoints &points, const LineOfCorrelation &line);

// The deviations of one event from each well's line; missing where the well lacks either.
num::TarrayD deviations(const num::TarrayDD &wells, const Scaling &scaling, Axes axes, int event);

} // namespace stratigraphy::rasc
