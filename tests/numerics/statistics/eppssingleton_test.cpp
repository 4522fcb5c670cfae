#include "numerics/statistics/eppssingleton.h"

#include "numerics/mtcars.h"

#include <gtest/gtest.h>

using num::TarrayD;
using num::Values;

namespace {

TarrayD changed(Values x, double factor, double term) {
    TarrayD result(x);
    for (double &value : result) value = value * factor + term;
    return result;
}

TEST(EppsSingleton, MatchesTheFormula) { // the published formula, evaluated in R
    const Values first = mpg.head(16), second(mpg.begin() + 16, 16);
    const auto small = num::eppssingleton(first, second);
    ASSERT_TRUE(small);
    EXPECT_NEAR(small->w2, 9.32035151241, 1e-8);
    EXPECT_NEAR(small->p, 0.05357242447, 1e-8);

    const auto large = num::eppssingleton(mpg, changed(weight, 5, 0));
    ASSERT_TRUE(large);
    EXPECT_NEAR(large->w2, 8.80495969606, 1e-7);
    EXPECT_NEAR(large->p, 0.06616380163, 1e-8);

    const auto moved = num::eppssingleton(changed(first, 1, 100), changed(second, 1, 100));
    ASSERT_TRUE(moved);
    EXPECT_NEAR(moved->w2, small->w2, 1e-8);
}

TEST(EppsSingleton, IsUndefinedWithoutSpread) {
    EXPECT_FALSE(num::eppssingleton(TarrayD{1, 2}, TarrayD{3}));
    EXPECT_FALSE(num::eppssingleton(TarrayD{1, 5, 5, 5, 5}, TarrayD{5, 5, 5, 9}));
}

} // namespace
