/*
 * Checks two computations that start from text: insolation from a table of orbital values, and
 * elapsed times from columns of dates and clock times. A table's text becomes an OrbitTable, which
 * insola reads together with its options, while elapsedTimes takes the columns with a unit and a
 * zero. Both report through the num::Context passed to them, a refusal as its message and warnings
 * as its notices. The helper lambdas make a new context for each call, so nothing is carried over
 * from one case to the next.
 */
#include "timeseries/dates.h"
#include "timeseries/fixtures.h"
#include "timeseries/insolation/insolation.h"

using namespace timeseries;

namespace {

using enum InsolationKind;

// The D exponents are Fortran's and the line ends in CR LF, so the tests that use this row also
// need a parser that accepts both.
const std::string today = "0.000 0.1670236225492288D-01 0.4090928042223415D+00 0.1796256991128036D+01\r\n";

// Expected: the sunshine of a day, integrated over its hours in R.
TEST(Insolation, OfToday) {
    const struct {
        InsolationKind kind;
        double latitude, longitude, w;
    } cases[] = {{TrueLongitude, 65, 90, 480.39},
                 {TrueLongitude, 80, 90, 518.875},
                 {TrueLongitude, -80, 90, 0},
                 {TrueLongitude, -30, 200, 423.279},
                 {TrueLongitude, 90, 45, 378.193},
                 {Month, 65, 0, 465.79},
                 {Month, -90, 0, 0},
                 {Annual, 65, 0, 342.05}};
    num::Context context;
    const OrbitTable orbit(today, context);
    for (const auto &[kind, latitude, longitude, w] : cases)
        EXPECT_NEAR(insola(orbit, {kind, 0, 0, 1000, latitude, longitude, 7}, context).w[1], w, 0.005);
}

TEST(Insolation, InterpolatesPolynomialsExactlyUpToBothEnds) {
    const auto e = [](double kyr) { return 0.02 + std::pow((kyr + 5) / 25, 7); };
    // Without ios::ate the rows would be written over the header instead of after it.
    std::ostringstream text("t e eps pi\n", std::ios::ate);
    text.precision(17);
    for (int kyr = 0; kyr >= -12; --kyr) text << kyr << ' ' << e(kyr) << " 0.4 " << 3.3 + kyr / 10.0 << '\n';
    num::Context context;
    const OrbitTable orbit(text.str(), context);
    for (const double kyr : {0.0, -0.5, -2.5, -6.25, -11.9}) {
        EXPECT_NEAR(orbit.Telor(kyr * 1000).e, e(kyr), 1e-15);
        // Sines are compared because the angle may differ by whole turns.
        EXPECT_NEAR(std::sin(orbit.Telor(kyr * 1000).pibarh), std::sin(3.3 + kyr / 10), 1e-8);
    }
}

TEST(Insolation, KeepsItsLastRowAndRefusesWhatItCanNotDo) {
    const auto run = [](const std::string &text, const InsolationOptions &options) {
        num::Context context;
        const InsolationSeries series = insola(OrbitTable(text, context), options, context);
        return context.failed() ? context.message() : std::to_string(series.kyr.size());
    };
    const std::string table = today + "-3000 0.02 0.4 1\n\n";
    // The limits are in millions of years and the table in thousands: 2.01 million years in steps
    // of 1000 make 2010 steps and 2011 rows. Cutting off a quotient just below 2010 would lose the
    // last row.
    EXPECT_EQ(run(table, {Annual, -2.01, 0}), "2011");
    EXPECT_EQ(run(table, {Annual, -1, -2}), "1001");
    EXPECT_EQ(run(table, {Annual, -3.1, 0}), "Time outside the rows of the orbital file");
    EXPECT_EQ(run("", {}), "Time outside the rows of the orbital file");
    // These 250 million rows also reach beyond the table, so the number of rows has to be checked
    // before the range.
    EXPECT_EQ(run(table, {Annual, -250, 0, 1}), "At most 10 million rows can be computed");
    for (const char *row : {"-1 0.02 0.4", "-1 0.02 x 1", "1 0.02 0.4 1", "-1 1.5 0.4 1"})
        EXPECT_EQ(run(today + row, {}), "Invalid row in orbital file, line 2") << row;
}

TEST(Insolation, WarnsOfAGapInTheOrbitalFile) {
    const auto notices = [](std::initializer_list<const char *> times) {
        std::string text = today;
        for (const std::string kyr : times) text += kyr + " 0.02 0.4 1\n";
        num::Context context;
        const OrbitTable orbit(text, context);
        return context.notices();
    };
    const auto gapBefore = [](const std::string &line) {
        return std::vector{"The orbital file has a gap in its times before line " + line
                           + ". Results near it are unreliable."};
    };
    EXPECT_TRUE(notices({"-0.33", "-0.67", "-1"}).empty());
    EXPECT_EQ(notices({"-1", "-2", "-4", "-5"}), gapBefore("4"));
    EXPECT_EQ(notices({"-50", "-51"}), gapBefore("2"));
}

TEST(TimeConversion, CountsFromEachZero) {
    using enum TimeNotation;
    const TimeColumn dates{{"1/3/2016", "28/2/2016", "28/2/2016"}, DayMonthYear};
    const TimeColumn clock{{"0:00:30.5", "24:00:00", "6:00:00"}, HourMinuteSecond};
    num::Context context;
    // 24:00 on 28 February is 0:00 on the 29th, 18 hours or 64800 s after the smallest time, 6:00
    // on the 28th. The first row is another 86400 + 30.5 s later.
    EXPECT_EQ(elapsedTimes({clock, dates}, TimeUnit::Seconds, TimeZero::Smallest, context),
              (num::TarrayD{151230.5, 64800, 0}));
    EXPECT_EQ(elapsedTimes({dates, clock}, TimeUnit::Hours, TimeZero::FirstDay, context)[3], 6);
    EXPECT_EQ(elapsedTimes({dates}, TimeUnit::Days, TimeZero::FirstYear, context),
              (num::TarrayD{60, 58, 58}));
    EXPECT_EQ(elapsedTimes({{{"2014/8/14"}, YearMonthDay}}, TimeUnit::Days, TimeZero::JulianDay, context)[1],
              2456883.5);
    EXPECT_DOUBLE_EQ(
        elapsedTimes({{{"2000/1/1"}, YearMonthDay}}, TimeUnit::Years, TimeZero::Year0, context)[1], 2000);
    // The year -100 has no 29 February, hence 1. The next 40100 years are 100 cycles of 146097
    // days and a century of 36525, which gives 14646226.
    EXPECT_EQ(elapsedTimes({{{"-100/2/28", "-100/3/1", "40000/3/1"}, YearMonthDay}}, TimeUnit::Days,
                           TimeZero::Smallest, context),
              (num::TarrayD{0, 1, 14646226}));
    EXPECT_EQ(elapsedTimes({{{"16:45"}, HourMinute}}, TimeUnit::Minutes, TimeZero::JulianDay, context)[1],
              1005);
}

TEST(TimeConversion, RefusesWhatNoCalendarOrClockShows) {
    const auto message = [](const char *cell, TimeNotation notation) {
        num::Context context;
        const char *legal = notation == TimeNotation::YearMonthDay ? "2000/2/29" : "24:00:00";
        elapsedTimes({{{legal, cell}, notation, {"A", "B"}}}, TimeUnit::Days, TimeZero::Smallest, context);
        return context.message();
    };
    // Day 257 would pass as day 1 if it were narrowed to 8 bits.
    for (const std::string date :
         {"1900/2/29", "2014/13/1", "2014/4/31", "2014/4/257", "2014/4", "2007-11-11"})
        EXPECT_EQ(message(date.c_str(), TimeNotation::YearMonthDay),
                  "Illegal date: " + date + " in row B. The form that is read is 2007/11/11");
    EXPECT_TRUE(message(" ", TimeNotation::YearMonthDay).starts_with("Illegal date: empty cell in row B"));
    EXPECT_EQ(message("2000/2/29", TimeNotation::YearMonthDay), "");
    for (const std::string time : {"25:00:00", "1:60:00", "1:00:60", "1:00"})
        EXPECT_EQ(message(time.c_str(), TimeNotation::HourMinuteSecond),
                  "Illegal time: " + time + " in row B. The form that is read is 16:45:32.76");
}

} // namespace
