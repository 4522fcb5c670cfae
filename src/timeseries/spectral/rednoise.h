// Whether a series may be red noise, whose peaks a test against white noise takes for cycles.
#pragma once

#include "timeseries/series.h"

#include <functional>

namespace timeseries {

using HighestPeak = std::function<double(const num::TarrayD &)>; // its frequency in such a series

// Takes the detrended series and the frequency of its highest peak. Cycles make neighbours alike, too: they
// must be so without them.
bool mayBeRedNoise(const TimeSeries &series, double peak, const HighestPeak &highestPeak);

// Of an evenly spaced series that may be: the correlation of neighbours. Of another 0.
double redness(num::Values x, num::Context &context);

} // namespace timeseries
