// The smoothing factor of a spline by leaving out one point at a time, and intervals from simulated data.
#pragma once

#include "models/smoothing/smoothingspline.h"
#include "numerics/curvesteps.h"
#include "numerics/task.h"

namespace models {

// The factor among 0, 0.025, ... 10 that predicts the inner points best; -1 when none can be used. With
// `monotone`, only factors whose fits all rise or all fall. The points are merged. From 101 points on, each
// is left out at the smoothing weight that all points ask for; this changes the error by less than 1%.
double crossvalidate(const WeightedPoints &points, bool monotone, num::Context &context);

struct SplineData {
    WeightedPoints points;
    TarrayD interpx;  // where values are asked for
    TarrayD dx1, dx2; // the bounds of each x, or its standard deviation and 0; empty when x is exact
    TarrayD dy2;      // the standard deviations with which y is simulated
};

struct SplineIntervals { // 95%
    num::CurveSteps confx;
    Band curve, values, differences; // at confx, at interpx, and from each of those to the next
};

// The intervals from 1000 replicates, each with its own best factor; nothing when too many fail.
std::optional<SplineIntervals> bootstrapSpline(const SplineData &data, bool monotone, num::Task &task);

} // namespace models
