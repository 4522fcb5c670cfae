/*
 * Tests the singular value decomposition and what is built on it: sorting, least squares and the
 * pseudoinverse. svdcmp replaces its first argument by the left vectors and fills w and v, so that
 * u diag(w) v' gives the input back; most checks rebuild it that way. A false result means either
 * a failure, with a message in the context, or a stop on request, without one.
 */
#include "numerics/linearalgebra/eigen.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/matrix_matchers.h"

#include <cmath>
#include <limits>

namespace {

using num::TarrayD;
using num::TarrayDD;

const TarrayDD sample{{2, 1, 0}, {4, 3, 1}, {1, 5, -2}, {3, 0, 6}};

// Values from a direct transcription of the published algorithm: plots rely on its signs and order.
TEST(Svd, KeepsTheSignsAndOrderOfThePublishedAlgorithm) {
    num::Context context;
    TarrayDD u = sample, v;
    TarrayD w;
    ASSERT_TRUE(num::svdcmp(u, w, v, context));
    // The singular values come unsorted, the smallest first here, until svdsort puts them in
    // descending order.
    expectNear(w, {1.69043357488, 7.65470544775, 6.67442273437}, 1e-11);
    expectNear(u,
               {{-0.532722360970, 0.226083923042, -0.163718144820},
                {-0.478608694554, 0.582266592762, -0.350728871762},
                {0.570484672101, 0.161000765469, -0.786422972042},
                {0.402104268217, 0.764153406204, 0.481377748359}},
               1e-11);
    expectNear(v,
               {{-0.711700265114, 0.683853250389, -0.160709254769},
                {0.522868765154, 0.362899336576, -0.771305598280},
                {0.469138558490, 0.632968248370, 0.615841058629}},
               1e-11);

    num::svdsort(u, v, w);
    expectNear(w, {7.65470544775, 6.67442273437, 1.69043357488}, 1e-11);
    expectNear(product(u, w, v), sample, 1e-13);
    // The pair of 6.674 has moved from column 3 to column 2, and its first element, -0.1637
    // before, has changed sign. Reversing u and v together leaves the product as it was.
    EXPECT_GT(u[1][2], 0); // six of the seven elements of this pair were negative
}

TEST(Svd, DecomposesAllShapesAndScales) {
    // Squares of elements near 1e-200 vanish and those near 1e200 overflow, so a decomposition
    // that sums plain squares would fail at these scales.
    const int shapes[][2] = {{1, 1}, {1, 5}, {5, 1}, {40, 17}, {17, 40}, {33, 33}};
    for (const auto &[m, n] : shapes)
        for (const double scale : {1.0, 1e-200, 1e200}) {
            SCOPED_TRACE(testing::Message() << m << " x " << n << ", scale " << scale);
            num::Context context;
            TarrayDD a = scattered(m, n);
            if (n > 3)
                for (int i = 1; i <= m; ++i) a[i][4] = a[i][1] - a[i][2]; // not of full rank
            // a stays unscaled: only u is multiplied, and the singular values are divided by the
            // scale again before the comparison.
            TarrayDD u = a, v;
            for (int i = 1; i <= m; ++i)
                for (double &x : u[i]) x *= scale;
            TarrayDD thin = u, thinV;
            TarrayD w, thinW;
            ASSERT_TRUE(num::svdcmp(u, w, v, context));
            for (double &x : w) x /= scale;
            expectNear(product(u, w, v), a, 1e-13);
            const TarrayD ones(n, 1);
            TarrayDD unit(n, n);
            for (int i = 1; i <= n; ++i) unit[i][i] = 1;
            // v must be orthogonal in all n columns, even where n exceeds m and some singular
            // values are zero.
            expectNear(product(v, ones, v), unit, 1e-13);

            ASSERT_TRUE(num::svdthin(thin, thinW, thinV, context));
            // svdthin keeps only min(m, n) values, 17 for 17 x 40, where svdcmp returns one for
            // each column.
            EXPECT_EQ(thinW.size(), std::min(m, n));
            for (double &x : thinW) x /= scale;
            expectNear(product(thin, thinW, thinV), a, 1e-13);
        }
}

TEST(Svd, AcceptsEmptyMatrices) { // of scripts
    for (TarrayDD u : {TarrayDD(0, 3), TarrayDD(3, 0)}) {
        num::Context context;
        TarrayDD v;
        TarrayD w;
        EXPECT_TRUE(num::svdcmp(u, w, v, context));
        // There is one singular value for each column, so the 0 x 3 matrix yields three zeros and
        // the 3 x 0 matrix none.
        EXPECT_EQ(w, TarrayD(u.columns()));
    }
}

TEST(Svd, RefusesWhatIsNotFinite) {
    for (const double bad : {std::nan(""), std::numeric_limits<double>::infinity()}) {
        num::Context context;
        TarrayDD u{{1, 2}, {3, bad}}, v;
        TarrayD w;
        EXPECT_FALSE(num::svdcmp(u, w, v, context));
        EXPECT_EQ(context.message(), "SVD did not converge");
    }
}

TEST(Svd, StopsWithoutAMessageWhenAsked) {
    struct Stopped : num::Context {
        bool stopAsked() const override { return true; }
    } context;
    TarrayDD u = sample, v;
    TarrayD w;
    EXPECT_FALSE(num::svdcmp(u, w, v, context));
    EXPECT_FALSE(num::eigensym({{2, 1}, {1, 2}}, w, v, context));
    EXPECT_FALSE(num::jacobi({{2, 1}, {1, 2}}, w, v, context));
    // A stop makes the solvers return false just as a failure does; only the context tells the two
    // apart.
    EXPECT_FALSE(context.failed());
}

TEST(Svd, SolvesLeastSquaresWithMinimumNorm) {
    num::Context context;
    num::TarrayEE u{{1, 1}, {1, 1}, {1, 1}}, v;
    num::TarrayE w;
    ASSERT_TRUE(num::svdcmp(u, w, v, context));
    // The columns are equal, so one singular value is zero but for rounding. Setting it to exactly
    // 0 makes svbksb leave that direction out instead of dividing by it.
    for (long double &x : w)
        if (x < 1e-10L) x = 0;
    const num::TarrayE x = num::svbksb(u, w, v, num::TarrayE{1, 2, 6});
    // The mean of 1, 2 and 6 is 3, and of all pairs with the sum 3 the shortest is 1.5, 1.5.
    // Doubles near 1.5 lie further apart than 1e-17, so the rounded result must be exact.
    EXPECT_NEAR(double(x[1]), 1.5, 1e-17);
    EXPECT_NEAR(double(x[2]), 1.5, 1e-17);
}

TEST(Svd, PseudoInverseReducesTheRank) {
    num::Context context;
    TarrayDD inverse;
    int rank = 0;
    ASSERT_TRUE(num::pinverse({{1, 1}, {1, 1}}, inverse, rank, context));
    EXPECT_EQ(rank, 1);
    // The only nonzero singular value is 2, with vector elements of 1 / sqrt(2), so each element
    // is 1/2 * 1/2 = 0.25.
    expectNear(inverse, {{0.25, 0.25}, {0.25, 0.25}}, 1e-15);

    // The third row is the sum of the others, but for rounding.
    const TarrayDD a{{0.1, 0.2, 0.7}, {0.3, 0.1, 0.4}, {0.4, 0.3, 1.1}};
    ASSERT_TRUE(num::pinverse(a, inverse, rank, context));
    EXPECT_EQ(rank, 2);
    const TarrayD ones(3, 1);
    // A pseudoinverse satisfies a * inverse * a = a, also when the rank is reduced. The transposes
    // cancel the one product applies to its third argument.
    const TarrayDD projection = product(a, ones, transposed(inverse));
    expectNear(product(projection, ones, transposed(a)), a, 1e-14);
}

} // namespace
