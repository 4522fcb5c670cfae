#include "graphics/charts/contours.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

// Column j lies at x = j, row i at y = rows + 1 - i.
std::vector<ContourLine> contours(const num::TarrayDD &matrix, int nlevels, double min = num::missing,
                                  double max = num::missing) {
    return contourlines(matrix, {0.5, 0.5, matrix.columns() + 0.5, matrix.rows() + 0.5}, nlevels, min, max);
}

num::TarrayDD field(int rows, int columns, double value) {
    num::TarrayDD matrix(rows, columns);
    std::fill(matrix.data(), matrix.data() + rows * columns, value);
    return matrix;
}

num::TarrayDD plane(int rows, int columns) {
    num::TarrayDD matrix(rows, columns);
    for (int i = 1; i <= rows; ++i)
        for (int j = 1; j <= columns; ++j) matrix[i][j] = 2 * j;
    return matrix;
}

TEST(Contours, OneHighNodeGivesAClosedDiamond) {
    num::TarrayDD matrix = field(5, 5, 0);
    matrix[2][3] = 4;
    const auto lines = contours(matrix, 1, 0, 2); // the level 1
    ASSERT_EQ(lines.size(), 1U);
    const ContourLine &line = lines[0];
    ASSERT_EQ(line.x.size(), 5U);
    EXPECT_EQ(line.x[0], line.x[4]);
    EXPECT_EQ(line.y[0], line.y[4]);
    for (std::size_t i = 0; i < 4; ++i) {
        EXPECT_DOUBLE_EQ(std::fabs(line.x[i] - 3) + std::fabs(line.y[i] - 4), 0.75);
        EXPECT_TRUE(line.x[i] == 3 || line.y[i] == 4);
    }
}

TEST(Contours, ATiltedPlaneGivesStraightLines) {
    const auto lines = contours(plane(4, 6), 4); // values 2 to 12, levels 4, 6, 8, 10
    ASSERT_EQ(lines.size(), 4U);
    for (int k = 1; k <= 4; ++k) {
        const ContourLine &line = lines[static_cast<std::size_t>(k - 1)];
        ASSERT_EQ(line.x.size(), 4U);
        for (const double x : line.x) EXPECT_DOUBLE_EQ(x, 1 + k);
        EXPECT_EQ(*std::min_element(line.y.begin(), line.y.end()), 1);
        EXPECT_EQ(*std::max_element(line.y.begin(), line.y.end()), 4);
    }
}

TEST(Contours, DiagonalNeighboursShareOneRingAndHolesHaveTheirOwn) {
    num::TarrayDD diagonal = field(4, 4, 0);
    diagonal[2][2] = diagonal[3][3] = 2;
    const auto around = contours(diagonal, 1, 0, 2);
    ASSERT_EQ(around.size(), 1U);
    EXPECT_EQ(around[0].x.size(), 9U);

    num::TarrayDD hole = field(3, 3, 2);
    hole[2][2] = 0;
    const auto inside = contours(hole, 1, 0, 2);
    ASSERT_EQ(inside.size(), 1U); // nothing runs along the edge of the data
    EXPECT_EQ(inside[0].x.size(), 5U);
}

TEST(Contours, AMissingNodeCutsTheLineAndSetsNoLevel) {
    num::TarrayDD matrix = plane(5, 4); // values 2 to 8
    matrix[3][2] = num::missing;
    const auto lines = contours(matrix, 1); // the level 5
    ASSERT_EQ(lines.size(), 2U);
    for (const ContourLine &line : lines) {
        ASSERT_EQ(line.x.size(), 2U);
        EXPECT_DOUBLE_EQ(line.x[0], 2.5);
        EXPECT_DOUBLE_EQ(line.x[1], 2.5);
    }
}

TEST(Contours, OnlyWhatLiesInsideTheHull) {
    const ContourArea area{0.5, 0.5, 6.5, 5.5, {{0, 1.5}, {7, 1.5}, {7, 3.5}, {0, 3.5}}};
    const auto lines = contourlines(plane(5, 6), area, 1);
    ASSERT_EQ(lines.size(), 1U);
    EXPECT_EQ(lines[0].y.size(), 2U); // of y = 1 to 5, rows 2 and 3
}

} // namespace
