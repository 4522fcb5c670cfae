/*
 * Tests inversion and solution by elimination, LU decomposition with its determinants, and the
 * plain matrix product. Gauss and ludcmp overwrite their arguments, so the tests keep a copy or
 * assign the matrix again before reuse. Much of the weight lies on the border between matrices
 * that must be refused as singular and those that are merely ill conditioned and must still be
 * inverted.
 */
#include "numerics/linearalgebra/linear.h"
#include "numerics/matrix_matchers.h"

#include <cmath>

namespace {

using num::TarrayD;
using num::TarrayDD;

const char *const illConditioned = "Error in Gauss - ill conditioned matrix";

// Returns a'a: product transposes its third argument, so passing the transpose twice with weights
// of 1 sums over the rows of a.
TarrayDD crossProducts(const TarrayDD &a) {
    return product(transposed(a), TarrayD(a.rows(), 1), transposed(a));
}

TEST(Linear, GaussInvertsAndSolves) {
    num::Context context;
    // The determinant is -13, hence the thirteenths below. The second column of b is twice the
    // first, and so must its solution be.
    TarrayDD a{{2, 1, 0}, {4, 3, 1}, {1, 5, -2}}, b{{1, 2}, {2, 4}, {3, 6}};
    const TarrayDD original = a;
    ASSERT_TRUE(num::Gauss(a, b, context));
    expectNear(b, {{4 / 13.0, 8 / 13.0}, {5 / 13.0, 10 / 13.0}, {-5 / 13.0, -10 / 13.0}}, 1e-15);
    // Gauss has left the inverse in a. The third argument is transposed again inside product, so
    // this is the inverse times the original.
    expectNear(product(a, {1, 1, 1}, transposed(original)), {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}, 1e-14);

    // Small pivots beside huge ones must pass here, so the ratio to the largest element cannot
    // decide alone. The lower block has the determinant 1e12 - 1e6, which makes its last inverse
    // element 1e8 / (1 - 1e-6).
    TarrayDD badlyScaled{{1e-25, 0, 0}, {0, 1e20, 1e3}, {0, 1e3, 1e-8}};
    ASSERT_TRUE(num::Gauss(badlyScaled, context));
    EXPECT_NEAR(badlyScaled[1][1] * 1e-25, 1, 1e-12);
    EXPECT_NEAR(badlyScaled[3][3] * 1e-8, 1 / (1 - 1e-6), 1e-12);
}

TEST(Linear, GaussRefusesNumericallySingularMatrices) {
    TarrayDD percentages = scattered(30, 6);
    for (int i = 1; i <= 30; ++i) {
        double sum = 0;
        for (double &x : percentages[i]) sum += x = std::abs(x);
        for (double &x : percentages[i]) x *= 100 / sum;
        // Each row sums to 100 before this step and to 0 after it, so the columns are linearly
        // dependent and their cross products singular but for rounding.
        for (double &x : percentages[i]) x -= 100 / 6.0;
    }
    // The third matrix has a last row equal to the sum of the others. The last two come from fewer
    // rows than columns: 9 rows give at most rank 9 in a 10 x 10 matrix.
    const TarrayDD singular[] = {
        {{1, 1}, {1, 1}},
        {{1, 0}, {0, 1e-31}},
        {{0.1, 0.2, 0.7}, {0.3, 0.1, 0.4}, {0.4, 0.3, 1.1}},
        crossProducts(percentages),
        crossProducts(scattered(9, 10)),
        crossProducts(scattered(20, 60)),
    };
    // The loop variable is a copy because Gauss works in place and the array is const.
    for (TarrayDD a : singular) {
        num::Context context;
        EXPECT_FALSE(num::Gauss(a, context)) << a.rows();
        EXPECT_EQ(context.message(), illConditioned);
    }
    num::Context context;
    // Comparisons with a NaN are false, so a test for small pivots alone could let it through.
    TarrayDD undefined{{std::nan(""), 1}, {1, 1}};
    EXPECT_FALSE(num::Gauss(undefined, context));
}

TEST(Linear, GaussAcceptsIllConditionedButSoundMatrices) {
    TarrayDD hilbert(8, 8);
    // The inverse of a Hilbert matrix has whole elements, 64 in the first corner and 176679360 in
    // the last, but its condition number of about 1e10 costs some ten digits; hence the wide
    // tolerances.
    for (int i = 1; i <= 8; ++i)
        for (int j = 1; j <= 8; ++j) hilbert[i][j] = 1.0 / (i + j - 1);
    num::Context context;
    ASSERT_TRUE(num::Gauss(hilbert, context));
    EXPECT_NEAR(hilbert[1][1], 64, 1e-4);
    EXPECT_NEAR(hilbert[8][8] / 176679360, 1, 1e-6);

    // One row more than columns is just enough for full rank.
    TarrayDD large = crossProducts(scattered(101, 100));
    EXPECT_TRUE(num::Gauss(large, context));
}

TEST(Linear, LuGivesDeterminantsAndSolutions) {
    TarrayDD a{{0, 1}, {1, 0}};
    num::TarrayI indx;
    double d = 0;
    ASSERT_TRUE(num::ludcmp(a, indx, d));
    // d carries the sign of the row interchanges: one swap turns this matrix into the identity, so
    // it is -1.
    EXPECT_EQ(d, -1);
    EXPECT_EQ(num::determinant({{0, 1}, {1, 0}}), -1);
    EXPECT_NEAR(num::determinant({{2, 1, 0}, {4, 3, 1}, {1, 5, -2}}), -13, 1e-13);
    EXPECT_EQ(num::determinant({{1, 2}, {0, 0}}), 0);

    a = {{2, 1, 0}, {4, 3, 1}, {1, 5, -2}};
    ASSERT_TRUE(num::ludcmp(a, indx, d));
    TarrayD b{1, 2, 3};
    // a must hold the factors and indx the interchanges of the same ludcmp call; the solution
    // replaces b.
    num::lubksb(a, indx, b);
    expectNear(b, {4 / 13.0, 5 / 13.0, -5 / 13.0}, 1e-15);

    // ludcmp reports a row of zeros as failure, whereas determinant turns the same matrix into the
    // value 0.
    TarrayDD zeroRow{{1, 2}, {0, 0}};
    EXPECT_FALSE(num::ludcmp(zeroRow, indx, d));
}

} // namespace

TEST(Linear, ProductsAcrossTilesAndTheirEdges) {
    for (const auto &[rows, depth, columns] : {std::array{3, 2, 7}, {4, 1, 8}, {135, 300, 19}}) {
        num::TarrayDD a(rows, depth), b(depth, columns), expected(rows, columns);
        for (int k = 1; k <= depth; ++k)
            for (int i = 1; i <= rows; ++i)
                for (int j = 1; j <= columns; ++j) {
                    // Whole numbers keep all sums exact: none exceeds 300 * 30 * 28 = 252000. The
                    // result can therefore be compared with ==, whatever the order of summation.
                    a[i][k] = (i * 7 + k * k) % 31;
                    b[k][j] = (k * 5 + j * j) % 29;
                    expected[i][j] += a[i][k] * b[k][j];
                }
        EXPECT_TRUE(num::product(a, b) == expected) << rows;
    }
}
