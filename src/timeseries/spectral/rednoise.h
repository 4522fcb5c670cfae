// Whether a series may be red noise, whose peaks a test against white noise takes for cycles.
#pragma once

#include "timeseries/series.h"

namespace timeseries {

// Takes the detrended series and the frequency of its highest peak. A signal makes neighbours alike, too:
// they must be so without it.
bool mayBeRedNoise(const TimeSeries &series, double peak);

// Of an evenly spaced series that may be: the correlation of neighbours. Of another 0.
double redness(num::Values x, num::Context &context);

} // namespace timeseries
