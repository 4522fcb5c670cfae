// Cleveland's (1979) robust locally weighted regression, LOWESS, with two robustness iterations and a fit at
// every x. The points are sorted by x; f is the share of them in each local fit.
#pragma once

#include "models/points.h"
#include "numerics/task.h"

namespace models {

TarrayD lowess(const Points &points, double f, num::Context &context);

// The 95% band from 999 replicates, each the observed y with resampled residuals added. Empty when stopped.
Band bootstrapLowess(const Points &points, double f, Values smooth, num::Task &task);

} // namespace models
