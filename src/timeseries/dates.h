// Dates of the Gregorian calendar and clock times as the time that has passed since a chosen zero.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <QStringList>

namespace timeseries {

enum class TimeNotation { YearMonthDay, DayMonthYear, HourMinute, HourMinuteSecond };
enum class TimeUnit { Years, Days, Hours, Minutes, Seconds };
enum class TimeZero { Smallest, FirstDay, FirstYear, Year0, JulianDay };

struct TimeColumn {
    QStringList cells;
    TimeNotation notation;
    QStringList rownames{}; // for the refusal of a cell
};

// The times of one column, or of one of dates and one of clock times that are equally long.
num::TarrayD elapsedTimes(const std::vector<TimeColumn> &columns, TimeUnit unit, TimeZero zero,
                          num::Context &context);

} // namespace timeseries
