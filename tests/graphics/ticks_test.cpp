#include "graphics/ticks.h"

#include <gtest/gtest.h>

#include <limits>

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

TEST(Ticks, NumbersHaveSevenDigits) {
    EXPECT_EQ(ticknumber(0.1 + 0.2, 1), "0.3");
    EXPECT_EQ(ticknumber(2, 3), "2.000");
    EXPECT_EQ(ticknumber(123456789, 0), "1.234568E8");
}
