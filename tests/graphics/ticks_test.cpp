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
    EXPECT_EQ(powernumber(123456789, 0), "1.234568E8");
}
