/*
 * Checks the sums of squares and products within and between groups for two columns of the irises
 * when some rows carry no usable group.
 */
#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/matrix_matchers.h"
#include "testdata.h"

namespace {

// Expected values: R's manova, without the first ten irises.
TEST(CrossProducts, WithinAndBetweenGroups) {
    num::TarrayI groups(150);
    // 2147483647 lies outside the groups 1 to 3, so those ten rows must not count; (i + 49) / 50
    // puts row 50 in group 1 and row 51 in group 2.
    for (int i = 1; i <= 150; ++i) groups[i] = i <= 10 ? 2147483647 : (i + 49) / 50;
    const num::GroupSquares squares = num::groupSquares(testMatrix("iris.txt", 2), groups, 3);
    EXPECT_EQ(squares.rows, 140);
    EXPECT_EQ(squares.counts, (num::TarrayI{40, 50, 50}));
    expectNear(squares.within, {{37.92575, 12.78065}, {12.78065, 15.93895}}, 1e-9);
    expectNear(squares.between, {{53.11846429, -17.07529286}, {-17.07529286, 10.83497857}}, 1e-8);
}

} // namespace
