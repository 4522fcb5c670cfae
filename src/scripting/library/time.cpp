/*
 * Registers the routines with which scripts read the clock, turn moments into texts and pause.
 * Now, Date and Time all come from `now`, as the whole moment, its whole days and its fraction.
 * DateToStr and TimeToStr each read one of these parts, so 1.75 gives 31 December 1899 and
 * 18:00:00.
 */
#include "scripting/library/tables.h"

#include <QDateTime>
#include <QLocale>

namespace scripting {

namespace {

// A moment is a number of days, with the time of day as its fraction.
const QDate dayZero(1899, 12, 30);
constexpr int millisecondsOfDay = 86'400'000;

double now() {
    const QDateTime moment = QDateTime::currentDateTime();
    return static_cast<double>(dayZero.daysTo(moment.date()))
         + moment.time().msecsSinceStartOfDay() / double(millisecondsOfDay);
}

QString dateText(const Call &call) {
    // The days from `dayZero` to 1 January 10000, the first date refused.
    constexpr double year10000 = 2'958'466;
    if (std::abs(call.number(0)) >= year10000) fail("The number is no date");
    return QLocale().toString(dayZero.addDays(static_cast<qint64>(call.number(0))), QLocale::ShortFormat);
}

QString timeText(const Call &call) {
    // The sign is dropped, so -1.25 reads as 06:00:00. A fraction that rounds up to the full day
    // wraps round to 00:00:00.
    const double fraction = std::fmod(std::abs(call.number(0)), 1);
    return QTime(0, 0)
        .addMSecs(static_cast<int>(std::lround(fraction * millisecondsOfDay)))
        .toString("HH:mm:ss");
}

} // namespace

void addTime(Library &library) {
    library.addRoutines({
        {"Now", 0, [](const Call &) { return now(); }},
        {"Date", 0, [](const Call &) { return std::trunc(now()); }},
        {"Time", 0, [](const Call &) { return std::fmod(now(), 1); }},
        {"DateToStr", 1, dateText},
        {"TimeToStr", 1, timeText},
        {"sleep", 1, [](const Call &c) { c.machine.sleep(std::chrono::milliseconds(c.integer(0))); }},
    });
}

} // namespace scripting
