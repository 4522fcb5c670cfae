#include "timeseries/dates.h"

#include "document/numbertext.h"

#include <cmath>

namespace timeseries {

namespace {

struct Date {
    int year = 0, month = 1, day = 1;

    auto operator<=>(const Date &) const = default;
};

struct Moment {
    Date date;
    double seconds = 0;

    auto operator<=>(const Moment &) const = default;
};

bool isDate(TimeNotation notation) { return notation <= TimeNotation::DayMonthYear; }

// The modified Julian day (Meeus 1991). std::chrono has the same from year 0 on, but no year after 32767;
// before year 0 the truncations make some dates a day late.
double julianday(const Date &date) {
    const bool early = date.month <= 2;
    const double year = double(date.year) - early, month = date.month + 12 * early;
    const double centuries = std::trunc(year / 100);
    return std::trunc(365.25 * (year + 4716)) + std::trunc(30.6001 * (month + 1)) + date.day + 2 - centuries
         + std::trunc(centuries / 4) - 2401525;
}

int daysInMonth(int year, int month) {
    const bool leap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
    constexpr int days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    return days[month - 1] + (leap && month == 2);
}

std::optional<Date> splitDate(const QString &cell, TimeNotation notation) {
    QStringList parts = cell.split('/');
    if (parts.size() != 3) return std::nullopt;
    if (notation == TimeNotation::DayMonthYear) std::ranges::reverse(parts);
    const auto year = readInteger(parts[0].trimmed());
    const int month = readInteger(parts[1].trimmed()).value_or(0),
              day = readInteger(parts[2].trimmed()).value_or(0);
    if (!year || month < 1 || month > 12 || day < 1 || day > daysInMonth(*year, month)) return std::nullopt;
    return Date{*year, month, day};
}

// In seconds.
std::optional<double> splitClock(const QString &cell, TimeNotation notation) {
    const QStringList parts = cell.split(':');
    const bool withSeconds = notation == TimeNotation::HourMinuteSecond;
    if (parts.size() != (withSeconds ? 3 : 2)) return std::nullopt;
    const int hour = readInteger(parts[0].trimmed()).value_or(-1),
              minute = readInteger(parts[1].trimmed()).value_or(-1);
    const double second = withSeconds ? readNumber(parts[2].trimmed()).value_or(-1) : 0;
    if (hour < 0 || hour > 24 || minute < 0 || minute > 59 || second < 0 || second >= 60) return std::nullopt;
    return hour * 3600 + minute * 60 + second;
}

void readInto(std::vector<Moment> &moments, const TimeColumn &column, num::Context &context) {
    auto moment = moments.begin();
    for (const QString &cell : column.cells) {
        if (isDate(column.notation)) {
            const auto date = splitDate(cell, column.notation);
            if (!date) return context.fail("Illegal date");
            moment++->date = *date;
        } else {
            const auto seconds = splitClock(cell, column.notation);
            if (!seconds) return context.fail("Illegal time");
            moment++->seconds = *seconds;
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
    readInto(moments, datesFirst ? columns.front() : columns.back(), context);
    if (columns.size() == 2) readInto(moments, datesFirst ? columns.back() : columns.front(), context);
    if (context.failed()) return {};

    constexpr double secondsIn[] = {365.2425 * 86400, 86400, 3600, 60, 1};
    const Moment first = std::ranges::min(moments);
    const double zeroDay = datesFirst || datesLast ? dayOf(zero, first.date) : julianday({});
    const double zeroSeconds = zero == TimeZero::Smallest ? first.seconds : 0;
    num::TarrayD elapsed;
    for (const auto &[date, seconds] : moments)
        elapsed.push_back(((julianday(date) - zeroDay) * 86400 + (seconds - zeroSeconds))
                          / secondsIn[static_cast<int>(unit)]);
    return elapsed;
}

} // namespace timeseries
