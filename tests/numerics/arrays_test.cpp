#include "numerics/arrays.h"

#include <gtest/gtest.h>

namespace {

double sum(num::Values x) {
    double total = 0;
    for (int i = 1; i <= x.size(); ++i) total += x[i];
    return total;
}

TEST(Arrays, RowsOfAMatrixPassAsVectors) {
    num::TarrayDD a(2, 3);
    EXPECT_EQ(sum(a[2]), 0);
    for (int j = 1; j <= 3; ++j) a[2][j] = j;
    EXPECT_EQ(sum(a[2]), 6);
    EXPECT_EQ(sum(a[1]), 0);
    EXPECT_EQ(a.column(3), (num::TarrayD{0, 3}));
}

static_assert(!std::is_convertible_v<std::vector<double>, num::Values>);
static_assert(!std::is_convertible_v<num::TarrayD, std::vector<double>>);

TEST(ArraysDeathTest, IndexesAreChecked) {
    num::TarrayD x(3);
    EXPECT_DEATH(x[0] = 1, "index 0 outside 1..3");
    EXPECT_DEATH(x[4] = 1, "index 4 outside 1..3");
}

} // namespace
