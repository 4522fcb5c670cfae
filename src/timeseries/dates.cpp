/*
 * Turns cells with dates, clock times or both into numbers counted from a chosen zero. Each row
 * becomes a Moment, filled by one pass over the dates and one over the clock times; the earliest
 * Moment then fixes the zero, and the differences in seconds are divided by the unit. An
 * unreadable cell fails the context and gives an empty result.
 */
#include "timeseries/dates.h"

#include "document/numbertext.h"

#include <chrono>
#include <cmath>

namespace timeseries {

namespace {

// The members stand from year to day because the default comparison follows their order, which
// makes it chronological.
struct Date {
    int year = 0, month = 1, day = 1;

    auto operator<=>(const Date &) const = default;
};

// Compared by date first and then by seconds; a part that no column supplies keeps its default and
// is the same in each row.
struct Moment {
    Date date;
    double seconds = 0;

    auto operator<=>(const Moment &) const = default;
};

bool isDate(TimeNotation notation) { return notation <= TimeNotation::DayMonthYear; }

// The calendar repeats itself after 400 years, or 146097 days; std::chrono has no year after 32767.
double cyclesBefore(const Date &date) { return std::floor(date.year / 400.0); }
// Floor keeps the year within 0 to 399 for negative years too: 2007 becomes 7 after 5 cycles, and
// -1 becomes 399 after -1 cycle.
std::chrono::year_month_day inFirstCycle(const Date &date) {
    const std::chrono::year year(static_cast<int>(date.year - 400 * cyclesBefore(date)));
    return year / date.month / date.day;
}

// The modified Julian day.
double julianday(const Date &date) {
    using namespace std::chrono;
    // For 2007/11/11 this is 5 * 146097 - 676070 = 54415.
    return 146097 * cyclesBefore(date) + (sys_days(inFirstCycle(date)) - sys_days(1858y / 11 / 17)).count();
}

std::optional<Date> splitDate(const QString &cell, TimeNotation notation) {
    QStringList parts = cell.split('/');
    if (parts.size() != 3) return std::nullopt;
    if (notation == TimeNotation::DayMonthYear) std::ranges::reverse(parts);
    // The year stays optional because 0 is a valid year; a month or day that can not be read
    // becomes 0 and fails the range check.
    const auto year = readInteger(parts[0].trimmed());
    const int month = readInteger(parts[1].trimmed()).value_or(0),
              day = readInteger(parts[2].trimmed()).value_or(0);
    const Date date{year.value_or(0), month, day};
    const bool fits = month >= 1 && month <= 12 && day >= 1 && day <= 31; // else the library wraps it
    // The last test refuses days that the month lacks, such as 2007/2/29.
    if (!year || !fits || !inFirstCycle(date).ok()) return std::nullopt;
    return date;
}

std::optional<double> clockSeconds(const QString &cell, TimeNotation notation) {
    const QStringList parts = cell.split(':');
    const bool withSeconds = notation == TimeNotation::HourMinuteSecond;
    if (parts.size() != (withSeconds ? 3 : 2)) return std::nullopt;
    // Unreadable parts become -1 and so fail the range check below. 16:45:32.76 gives 57600 + 2700
    // + 32.76 = 60332.76 seconds.
    const int hour = readInteger(parts[0].trimmed()).value_or(-1),
              minute = readInteger(parts[1].trimmed()).value_or(-1);
    const double second = withSeconds ? readNumber(parts[2].trimmed()).value_or(-1) : 0;
    if (hour < 0 || hour > 24 || minute < 0 || minute > 59 || second < 0 || second >= 60) return std::nullopt;
    return hour * 3600 + minute * 60 + second;
}

void refuse(const char *kind, const TimeColumn &column, qsizetype row, num::Context &context) {
    // In the order of TimeNotation, whose value is the index.
    constexpr const char *forms[] = {"2007/11/11", "11/11/2007", "16:45", "16:45:32.76"};
    const QString cell = column.cells[row].trimmed();
    const QString message = "Illegal " + QString(kind) + ": " + (cell.isEmpty() ? "empty cell" : cell)
                          + " in row " + column.rownames.value(row) + ". The form that is read is "
                          + forms[static_cast<int>(column.notation)];
    context.fail(message.toStdString());
}

// Sets just the date or just the seconds of each moment, so a second call can add the other half.
// It stops at the first bad cell, and moments must be at least as long as the column.
void readInto(std::vector<Moment> &moments, const TimeColumn &column, num::Context &context) {
    for (qsizetype row = 0; row < column.cells.size(); ++row) {
        const QString &cell = column.cells[row];
        Moment &moment = moments[static_cast<std::size_t>(row)];
        if (isDate(column.notation)) {
            const auto date = splitDate(cell, column.notation);
            if (!date) return refuse("date", column, row, context);
            moment.date = *date;
        } else {
            const auto seconds = clockSeconds(cell, column.notation);
            if (!seconds) return refuse("time", column, row, context);
            moment.seconds = *seconds;
        }
    }
}

double dayOf(TimeZero zero, const Date &first) {
    switch (zero) {
    case TimeZero::FirstYear:
        return julianday({first.year, 1, 1});
    case TimeZero::Year0:
        return julianday({0, 1, 1});
    case TimeZero::JulianDay:
        // A Julian day is the modified one plus 2400000.5, so 2007/11/11 comes out as 2454415.5.
        return -2400000.5;
    default:
        return julianday(first);
    }
}

} // namespace

num::TarrayD elapsedTimes(const std::vector<TimeColumn> &columns, TimeUnit unit, TimeZero zero,
                          num::Context &context) {
    const bool datesFirst = isDate(columns.front().notation), datesLast = isDate(columns.back().notation);
    if (columns.size() == 2 && datesFirst == datesLast)
        context.fail("Can not have days in both columns or time in both columns");
    std::vector<Moment> moments(columns.front().cells.size());
    // The dates are read first, whichever column holds them; with one column, front and back are
    // the same.
    readInto(moments, datesFirst ? columns.front() : columns.back(), context);
    if (columns.size() == 2) readInto(moments, datesFirst ? columns.back() : columns.front(), context);
    // A failure must end here, before half-filled moments are compared.
    if (context.failed()) return {};

    constexpr double secondsIn[] = {365.2425 * 86400, 86400, 3600, 60, 1};
    const Moment first = std::ranges::min(moments);
    // Without dates each moment has the default date, and taking off that same day leaves the
    // clock time alone.
    const double zeroDay = datesFirst || datesLast ? dayOf(zero, first.date) : julianday({});
    // With 2014/8/14 16:45 as the smallest time, 2014/8/15 4:45 is 12 hours after it, but 28.75
    // hours after the start of the first day.
    const double zeroSeconds = zero == TimeZero::Smallest ? first.seconds : 0;
    num::TarrayD elapsed;
    for (const auto &[date, seconds] : moments)
        elapsed.push_back(((julianday(date) - zeroDay) * 86400 + (seconds - zeroSeconds))
                          / secondsIn[static_cast<int>(unit)]);
    return elapsed;
}

} // namespace timeseries
