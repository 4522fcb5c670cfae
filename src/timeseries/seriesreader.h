// Reads a series from the selection. Nothing after an error box when it can't be used.
#pragma once

#include "timeseries/series.h"
#include "windows/selecteddata.h"

// One column of values, whose rows are their times, or a column of times and one of values.
std::optional<TimeSeries> gettimeseries();

// Pairs of time and value, sorted by time.
TimeSeries inTimeOrder(const DataRows &pairs);

// The known values of one column, in ascending order.
std::optional<num::TarrayD> geteventtimes(const QString &notOne, const AtLeast &events = {});
