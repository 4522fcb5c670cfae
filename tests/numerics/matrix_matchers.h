/*
 * Shared helpers of the numerical tests: comparisons within an absolute tolerance, a deliberately
 * simple product for rebuilding matrices from their factors, and repeatable test data. Indices
 * start at 1.
 */
#pragma once

#include "numerics/linearalgebra/linear.h"

#include <gtest/gtest.h>

inline void expectNear(const num::TarrayDD &a, const num::TarrayDD &expected, double tolerance) {
    // A mismatch of sizes leaves only this helper, before any element is read out of range; the
    // calling test goes on.
    ASSERT_EQ(a.rows(), expected.rows());
    ASSERT_EQ(a.columns(), expected.columns());
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j)
            EXPECT_NEAR(a[i][j], expected[i][j], tolerance) << "at " << i << ", " << j;
}

inline void expectNear(num::Values x, const num::TarrayD &expected, double tolerance) {
    ASSERT_EQ(x.size(), expected.size());
    for (int i = 1; i <= x.size(); ++i) EXPECT_NEAR(x[i], expected[i], tolerance) << "at " << i;
}

// a diag(w) b'
inline num::TarrayDD product(const num::TarrayDD &a, const num::TarrayD &w, const num::TarrayDD &b) {
    // The sum runs over the weights, so a and b may have more columns than w; the surplus is
    // ignored.
    num::TarrayDD result(a.rows(), b.rows());
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= b.rows(); ++j)
            for (int k = 1; k <= w.size(); ++k) result[i][j] += a[i][k] * w[k] * b[j][k];
    return result;
}

// Reproducible values between -1 and 1.
inline num::TarrayDD scattered(int rows, int columns) {
    num::TarrayDD a(rows, columns);
    std::uint32_t state = 12345;
    for (int i = 1; i <= rows; ++i)
        for (double &x : a[i]) {
            // Unsigned arithmetic wraps modulo 2^32; dividing by 2^31 and subtracting 1 then gives
            // values from -1 up to, but not including, 1.
            state = state * 1664525u + 1013904223u;
            x = state / 2147483648.0 - 1;
        }
    return a;
}
