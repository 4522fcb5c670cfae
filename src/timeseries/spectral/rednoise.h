// Whether a series may be red noise, whose peaks a test against white noise takes for cycles.
#pragma once

#include "timeseries/series.h"

namespace timeseries {

// Takes the detrended series. Cycles make neighbours alike, too: they must be so without them.
bool mayBeRedNoise(const TimeSeries &series);

// Of an evenly spaced series that may be: the correlation of neighbours. Of another 0.
double redness(num::Values x, num::Context &context);

} // namespace timeseries
