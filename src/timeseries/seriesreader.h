// Reads a series from the selection. Nothing after an error box when it can't be used.
#pragma once

#include "timeseries/series.h"
#include "windows/selecteddata.h"

namespace timeseries {

// One column of values, whose rows are their times, or a column of times and one of values.
std::optional<TimeSeries> gettimeseries();

// One column with its gaps.
std::optional<DataRows> getspacedvalues(const QString &notOne, const AtLeast &rows, ColumnUse use = {});

// The known values of one column in their order, for methods that close its gaps: the window says so. Those
// that find periods tell by how much this shortens them.
std::optional<DataRows> getsequence(const QString &notOne, const AtLeast &values);
std::optional<DataRows> getevenseries(const QString &notOne, const AtLeast &values);

// Pairs of time and value, sorted by time.
TimeSeries inTimeOrder(const DataRows &pairs);

// The known values of one column, in ascending order.
std::optional<num::TarrayD> geteventtimes(const QString &notOne, const AtLeast &events = {});

} // namespace timeseries
