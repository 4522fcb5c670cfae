#include "timeseries/seriesreader.h"

#include "numerics/sorting.h"

std::optional<TimeSeries> gettimeseries() {
    const auto columns = getnumbers(byPlace);
    if (!columns) return std::nullopt;
    if (columns->numcolumns > 2) return refuse("One or two columns must be selected");
    if (columns->columnlist.first().nall != columns->columnlist.last().nall)
        return refuse(unequalLengths("Equal number of values in the two columns required"));
    const DataRows points = completerows(*columns, 0, columns->numcolumns);
    if (points.size() < 2) return refuse("More than one value pair must be given");
    if (columns->numcolumns == 2) return inTimeOrder(points);

    TimeSeries series{{}, points.x()};
    for (const int row : points.rows) series.t.push_back(row);
    return series;
}

TimeSeries inTimeOrder(const DataRows &pairs) {
    TimeSeries series{pairs.x(), pairs.y()};
    num::sort2(series.t, series.x);
    return series;
}

std::optional<num::TarrayD> geteventtimes(const QString &notOne, const AtLeast &events) {
    const auto column = getonecolumn(notOne, events);
    if (!column) return std::nullopt;
    num::TarrayD times = column->x();
    num::heapsort(times);
    return times;
}
