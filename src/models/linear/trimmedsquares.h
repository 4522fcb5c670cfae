// The line with the least sum of the (n + p + 1) / 2 smallest squared residuals, by the FAST-LTS algorithm of
// Rousseeuw and Van Driessen (2006), without the final reweighting.
#pragma once

#include "models/points.h"
#include "numerics/fitting/linefit.h"
#include "numerics/resampling/random.h"

namespace models {

constexpr int fewestTrimmedPoints(bool zeroIntercept) { return zeroIntercept ? 3 : 5; }

// Slope and intercept only. Nothing for too few points, or when x or y has no spread.
std::optional<num::Line> fastlts(const Points &points, bool zeroIntercept, num::ClockRandom &random);

} // namespace models
