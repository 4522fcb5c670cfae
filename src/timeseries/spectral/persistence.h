// The first-order autoregressive process of an unevenly spaced series, by least squares (Mudelsee 2002).
#pragma once

#include "timeseries/series.h"

namespace timeseries {

// The persistence time tau from detrended segments of one length, at least 5, of a series whose average
// spacing is avgdt. The first difficulty is a notice; a search that does not end fails.
double gettau(const std::vector<TimeSeries> &segments, double avgdt, num::Context &context);

} // namespace timeseries
