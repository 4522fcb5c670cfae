/*
 * Turns the user's selection into series, sequences or event times for the analyses. Each reader
 * returns nothing when the selection can't be used, so callers need only test for that. Readers
 * differ in what becomes of gaps: they are kept as steps in time, kept in the column, or closed
 * with a notice.
 */
#include "timeseries/seriesreader.h"

#include "document/numbertext.h"
#include "document/wording.h"
#include "numerics/sorting.h"
#include "windows/columnroles.h"
#include "windows/notices.h"
#include "windows/unfitselection.h"

namespace timeseries {

std::optional<TimeSeries> gettimeseries() {
    const auto columns = getnumbers(byPlace);
    if (!columns) return std::nullopt;
    if (columns->numcolumns > 2) return refuse(unfitColumns("One or two columns must be selected"));
    // A single column is both first and last, and passes.
    if (columns->columnlist.first().nall != columns->columnlist.last().nall)
        return refuse(unequalLengths("Equal number of values in the two columns required"));
    const DataRows points = completerows(*columns, 0, columns->numcolumns);
    if (points.size() < 2) return refuse("More than one value pair must be given");
    if (columns->numcolumns == 2) {
        showRoles({"time", "value"}, points.colnames);
        return inTimeOrder(points);
    }
    showRoles({}, inRowOrder);
    TimeSeries series{{}, points.x()};
    // Row numbers serve as times, so a gap remains a longer step: values in rows 1, 2 and 5 get
    // the times 1, 2 and 5.
    for (const int row : points.rows) series.t.push_back(row);
    return series;
}

// The samples from its first known value to its last.
static int spannedBy(const DataRows &column) { return column.rows[column.size()] - column.rows[1] + 1; }

// Counts the unknown values between the first and last known ones; those outside don't matter.
// Known values in rows 3, 4 and 7 span 5 samples, which leaves 2 gaps. The column must have at
// least one value.
static Unknowns gapsIn(const DataRows &column) {
    const int gaps = spannedBy(column) - column.size();
    return {gaps, gaps, column.colnames, column.colnames.first()};
}

std::optional<DataRows> getspacedvalues(const QString &notOne, const AtLeast &rows, ColumnUse use) {
    showRoles({}, inRowOrder);
    return getonecolumn(notOne, rows, Gaps::Kept, use);
}

std::optional<DataRows> getsequence(const QString &notOne, const AtLeast &values) {
    showRoles({}, inRowOrder);
    auto column = getonecolumn(notOne, values, Gaps::Closed, asStates);
    if (column) notice(unknownValues(gapsIn(*column), "the values beside them count as neighbours"));
    return column;
}

std::optional<DataRows> getevenseries(const QString &notOne, const AtLeast &values) {
    showRoles({}, inRowOrder);
    auto column = getonecolumn(notOne, values);
    if (!column) return std::nullopt;
    const Unknowns gaps = gapsIn(*column);
    // The share of the span that closing the gaps removes: with 8 known values in a span of 10
    // samples, periods come out 20% too short.
    const QString shortening = generalNumber(100.0 * gaps.values / spannedBy(*column), 3);
    notice(unknownValues(gaps, "their gaps are closed, which makes periods " + shortening
                                   + "% too short on average. \"Simple periodogram\" takes gaps"));
    return column;
}

TimeSeries inTimeOrder(const DataRows &pairs) {
    TimeSeries series{pairs.x(), pairs.y()};
    // Each value moves along with its time.
    num::sort2(series.t, series.x);
    return series;
}

std::optional<num::TarrayD> geteventtimes(const QString &notOne, const AtLeast &events) {
    const auto column = getonecolumn(notOne, events);
    if (!column) return std::nullopt;
    num::TarrayD times = column->x();
    // The tests on event times take differences of neighbours and need ascending order.
    num::heapsort(times);
    return times;
}

} // namespace timeseries
