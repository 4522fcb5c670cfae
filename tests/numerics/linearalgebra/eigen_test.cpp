/*
 * Exercises several solvers for symmetric matrices and the sorts that order their results. Most
 * checks rebuild the input as v diag(d) v', which holds whatever signs and order a solver chooses;
 * one check pins signs and order as well. Solvers return false on failure and leave the reason in
 * the context, so a case that expects a message starts with a fresh context.
 */
#include "numerics/linearalgebra/eigen.h"
#include "numerics/matrix_matchers.h"

#include <cmath>

namespace {

using num::TarrayD;
using num::TarrayDD;

// Covariances of Anderson's irises: sepal length and width, petal length and width.
const TarrayDD iris{{0.685693512304251, -0.0424340044742729, 1.27431543624161, 0.516270693512304},
                    {-0.0424340044742729, 0.189979418344519, -0.329656375838926, -0.121639373601790},
                    {1.27431543624161, -0.329656375838926, 3.11627785234899, 1.29560939597315},
                    {0.516270693512304, -0.121639373601790, 1.29560939597315, 0.581006263982103}};

// Values from R; signs and order from a direct transcription of the published algorithm.
TEST(Eigen, EigensymKeepsTheSignsAndOrderOfThePublishedAlgorithm) {
    num::Context context;
    TarrayD d;
    TarrayDD v;
    ASSERT_TRUE(num::eigensym(iris, d, v, context));
    // eigensym does not sort: the largest eigenvalue, 4.228, stands last here, and the columns of
    // v follow the same order.
    expectNear(d, {0.2426707479, 0.0782095000, 0.0238350930, 4.2282417060}, 1e-9);
    expectNear(v,
               {{-0.6565887713, -0.5820298513, 0.3154871929, 0.3613865918},
                {-0.7301614348, 0.5979108301, -0.3197231037, -0.0845225141},
                {0.1733726628, 0.0762360758, -0.4798389870, 0.8566706059},
                {0.0754810199, 0.5458314320, 0.7536574253, 0.3582891972}},
               1e-9);
}

TEST(Eigen, BothMethodsReproduceTheMatrix) {
    for (const int n : {0, 1, 2, 3, 40}) {
        SCOPED_TRACE(n);
        // With n = 40 there are 21 columns, so at least 19 eigenvalues of the product are zero but
        // for rounding; n = 0 covers the empty matrix.
        const TarrayDD half = scattered(n, n / 2 + 1); // not of full rank
        const TarrayDD a = product(half, TarrayD(half.columns(), 1), half);
        num::Context context;
        TarrayD d, dSym;
        TarrayDD v, vSym;
        ASSERT_TRUE(num::jacobiRotations(a, d, v, context));
        ASSERT_TRUE(num::eigensym(a, dSym, vSym, context));
        expectNear(product(v, d, v), a, 1e-7);
        expectNear(product(vSym, dSym, vSym), a, 1e-13);
        // Each solver has its own order, so both results are sorted, vectors along with values,
        // before the eigenvalues can be compared one by one.
        num::eigsrt(d, v);
        num::eigsrt(dSym, vSym);
        expectNear(d, dSym, 1e-13);
    }
}

// jacobi turns down a matrix whose elements are all equal and leaves d as it was, hence the marker
// 7. jacobiRotations has no such check and finds the eigenvalues 2 and 0 of the same matrix.
TEST(Eigen, JacobiRefusesEqualElements) {
    num::Context context;
    TarrayD d{7};
    TarrayDD v;
    const TarrayDD ones{{1, 1}, {1, 1}};
    EXPECT_FALSE(num::jacobi(ones, d, v, context));
    EXPECT_EQ(context.message(), "Degenerate input matrix for eigenanalysis - aborting");
    EXPECT_EQ(d, (TarrayD{7}));

    num::Context quiet;
    ASSERT_TRUE(num::jacobiRotations(ones, d, v, quiet));
    num::eigsrt(d, v);
    expectNear(d, {2, 0}, 1e-15);
}

TEST(Eigen, LeadingVectorsAlone) {
    const TarrayDD some = scattered(40, 7);
    const TarrayDD lowRank = num::product(some, num::transposed(some));
    // The eigenvalues are 4, 4, 1 and 1: two pairs of equal values, for which the vectors are not
    // unique but the rebuilt matrix is.
    const TarrayDD repeated{{2, 1, 1, 0}, {1, 2, 1, 0}, {1, 1, 2, 0}, {0, 0, 0, 4}};
    for (const auto &[a, rank] : {std::pair{iris, 4}, {lowRank, 7}, {repeated, 4}, {TarrayDD{{3}}, 1}}) {
        num::Context context;
        TarrayD d, alone;
        TarrayDD v;
        ASSERT_TRUE(num::eigenleading(a, rank, d, v, context));
        EXPECT_TRUE(std::is_sorted(d.begin(), d.end(), std::greater()));
        // product reads as many columns as it gets weights, so the first rank values and vectors
        // must suffice to rebuild the matrix.
        expectNear(product(v, TarrayD(d.head(rank)), v), a, 1e-12);
        // Rank 0 asks for no vectors; the full list of eigenvalues must still come out identical
        // to the last bit.
        ASSERT_TRUE(num::eigenleading(a, 0, alone, v, context));
        EXPECT_EQ(alone, d);
    }
}

TEST(Eigen, WhatIsNotFiniteFails) {
    num::Context context;
    TarrayD d;
    TarrayDD v;
    EXPECT_FALSE(num::eigensym({{1, std::nan("")}, {std::nan(""), 1}}, d, v, context));
    EXPECT_EQ(context.message(), "Eigenanalysis did not converge");
}

TEST(Eigen, SortsTakeTheLastOfEqualValuesFirst) {
    TarrayD d{1, 3, 3};
    TarrayDD u{{1, 2, 3}}, v{{4, 5, 6}, {7, 8, 9}};
    // The search takes column 3, the last of the equal threes, and swaps it with column 1, giving
    // 3, 2, 1. Taking the first of equals would give 2, 3, 1.
    num::selsort3(d, u, v);
    EXPECT_EQ(d, (TarrayD{3, 3, 1}));
    EXPECT_EQ(u, (TarrayDD{{3, 2, 1}}));
    EXPECT_EQ(v, (TarrayDD{{6, 5, 4}, {9, 8, 7}}));
}

} // namespace
