#include "graphics/ticks.h"

#include <gtest/gtest.h>

#include <limits>
#include <utility>

TEST(Ticks, RoundSteps) {
    struct Case {
        double min, max, first, step, last;
        int decimals;
    };
    for (const Case &c :
         {Case{0, 10, 0, 1, 10, 0}, Case{0.13, 0.87, 0.15, 0.075, 0.9, 3}, Case{5, 5, 0, 0.5, 5, 0},
          Case{0, 0, 0, 0.1, 1, 0}, Case{-3, -3, -5, 0.5, 0, 0}, Case{0, 0.00002, 0, 0.000002, 0.00002, 6}}) {
        const auto ticks = niceticks(11, c.min, c.max);
        ASSERT_TRUE(ticks);
        EXPECT_NEAR(ticks->first, c.first, 1e-12) << c.min;
        EXPECT_NEAR(ticks->step, c.step, 1e-12) << c.min;
        EXPECT_NEAR(ticks->last, c.last, 1e-12) << c.min;
        EXPECT_EQ(ticks->decimals, c.decimals) << c.min;
    }
}

TEST(Ticks, NoneForAnImpossibleRange) {
    EXPECT_FALSE(niceticks(1, 0, 1));
    EXPECT_FALSE(niceticks(11, 1, 0));
    EXPECT_FALSE(niceticks(11, 0, std::numeric_limits<double>::infinity()));
}

// Map coordinates and Julian dates: far from 0 and close together.
TEST(Ticks, EveryNumberIsThatOfItsTick) {
    for (const auto &[min, max] : {std::pair{431200.0, 431203.0}, std::pair{6650100.0, 6650104.0},
                                   std::pair{2459000.1, 2459000.9}, std::pair{12345001.0, 12345014.0}}) {
        const auto ticks = niceticks(11, min, max);
        ASSERT_TRUE(ticks);
        int seen = 0;
        for (const double t : ticks->values()) {
            EXPECT_NEAR(ticknumber(t, ticks->decimals).toDouble(), t, 1e-6);
            seen += t >= min && t <= max;
        }
        EXPECT_GE(seen, 5) << min;
    }
}

TEST(Ticks, NumbersAreShort) {
    EXPECT_EQ(ticknumber(0.1 + 0.2, 1), "0.3");
    EXPECT_EQ(ticknumber(2, 3), "2.000");
    EXPECT_EQ(ticknumber(120000000, 0), "1.2E8");
    EXPECT_EQ(powernumbers({123456789}, 0), QStringList("1.234568E8"));
    for (const AxisTick &tick : linearticks(4, 1e-27, 3e-27)) {
        EXPECT_NEAR(tick.number.toDouble(), tick.at, 1e-36);
        EXPECT_LE(tick.number.size(), 8) << tick.number.toStdString();
    }
}

TEST(Ticks, LargeNumbersOfOneAxisAreWrittenAlike) {
    for (const auto &[start, end, numbers] :
         {std::tuple{20230101.0, 20230128.0, "20230105 20230110 20230115 20230120 20230125"},
          std::tuple{20230101.0, 20231231.0,
                     "20230200 20230350 20230500 20230650 20230800 20230950 20231100"},
          std::tuple{1e7, 4e7, "1E7 1.5E7 2E7 2.5E7 3E7 3.5E7 4E7"}}) {
        QStringList written;
        for (const AxisTick &tick : linearticks(11, start, end)) written.append(tick.number);
        EXPECT_EQ(written.join(u' ').toStdString(), numbers);
    }
}

TEST(Ticks, WholeStepsGiveWayBetweenTwoWholeNumbers) {
    EXPECT_EQ(linearticks(11, 0.8, 3.2, true).size(), 3);
    EXPECT_GE(linearticks(11, 9.2, 9.8, true).size(), 5);
}

TEST(Ticks, PowersAreWholeOrOneTwoFive) {
    struct Case {
        double base, low, high;
        const char *numbers;
    };
    for (const Case &c :
         {Case{10, 0.03, 180, "0.1 1 10 100"}, Case{10, 1, 100, "1 10 100"},
          Case{10, 1.4, 190, "2 5 10 20 50 100"}, Case{10, 1e-7, 1e-5, "1E-7 1E-6 1E-5"},
          Case{10, 250.9, 253.8, "251 252 253"}, Case{2, 3, 70, "4 8 16 32 64"}, Case{2, 1.9, 7, "2 5"}}) {
        const auto place = [&](double value) { return std::log(value) / std::log(c.base); };
        QStringList numbers;
        for (const AxisTick &tick : powerticks(c.base, 4, place(c.low), place(c.high))) {
            numbers << tick.number;
            EXPECT_NEAR(tick.at, place(tick.number.toDouble()), 1e-12);
        }
        EXPECT_EQ(numbers.join(' ').toStdString(), c.numbers);
    }

    const auto downwards = powerticks(2, 11, -4.5, -1.5, true);
    ASSERT_EQ(downwards.size(), 3u);
    EXPECT_EQ(downwards[0].number, "16");
    EXPECT_DOUBLE_EQ(downwards[0].at, -4);
    EXPECT_LT(powerticks(10, 11, -1e300, 300).size(), 1000u);
}
