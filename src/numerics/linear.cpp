/*
 * Solves linear systems in two ways, both working in place. Gauss eliminates with pivots taken
 * from the whole remaining matrix and leaves the inverse in a and the solutions in b. ludcmp
 * instead splits a into two triangular factors, which lubksb uses for one right side at a time and
 * determinant for the product of the diagonal.
 */
#include "numerics/linear.h"

#include "numerics/kernels.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace num {

namespace {

void swapRows(TarrayDD &a, int i, int j) { std::swap_ranges(a[i].begin(), a[i].end(), a[j].begin()); }

void addRow(TarrayDD &a, int target, double factor, int source) {
    addScaled(a[target].begin(), factor, a[source].begin(), static_cast<std::size_t>(a.columns()));
}

struct Cell {
    int row = 0, column = 0;
};

// The largest element outside the rows and columns used so far, the last of equal ones; none among NaNs.
Cell findPivot(const TarrayDD &a, const Vector<char> &used) {
    Cell pivot;
    double largest = 0;
    for (int i = 1; i <= a.rows(); ++i) {
        if (used[i]) continue;
        const Values row = a[i];
        for (int j = 1; j <= a.rows(); ++j)
            if (std::abs(row[j]) >= largest && !used[j]) {
                largest = std::abs(row[j]);
                pivot = {i, j};
            }
    }
    return pivot;
}

} // namespace

bool Gauss(TarrayDD &a, TarrayDD &b, Context &context) {
    const int n = a.rows();
    Vector<char> used(n);
    Vector<Cell> pivots(n);
    // Element (i, j) has lost the sum of factors[i][k] * pivotRows[k][j] over the steps k so far.
    TarrayDD factors(n, n), pivotRows(n, n);

    for (int step = 1; step <= n; ++step) {
        const auto [row, column] = pivots[step] = findPivot(a, used);
        // findPivot accepts zeros, so row 0 means that everything left is NaN. A matrix of zeros
        // gets a pivot and is refused by the next test.
        if (row == 0) {
            context.fail("Error in Gauss - singular matrix");
            return false;
        }
        double lost = 0;
        // A pivot no larger than the rounding error of the terms subtracted from it holds no
        // information. With n = 2 and terms adding up to 3, the limit is about 1.3e-15.
        for (int k = 1; k < step; ++k) lost += std::abs(factors[row][k] * pivotRows[k][column]);
        const double roundingError = n * std::numeric_limits<double>::epsilon() * lost;
        if (std::abs(a[row][column]) < 1e-30 || std::abs(a[row][column]) <= roundingError) {
            context.fail("Error in Gauss - ill conditioned matrix");
            return false;
        }

        used[column] = true;
        // Brings the pivot to the diagonal, so that one array of used numbers serves rows and
        // columns alike. The factors must move with their rows.
        if (row != column) {
            swapRows(a, row, column);
            swapRows(factors, row, column);
            if (!b.empty()) swapRows(b, row, column);
        }
        const double inverse = 1 / a[column][column];
        // The inverse is built in the columns that elimination clears: here and in the other rows,
        // the column first gets its values from the identity, then takes part in the row
        // operation.
        a[column][column] = 1;
        for (double &x : a[column]) x *= inverse;
        if (!b.empty())
            for (double &x : b[column]) x *= inverse;
        std::copy(a[column].begin(), a[column].end(), pivotRows[step].begin());
        for (int i = 1; i <= n; ++i) {
            if (i == column) continue;
            const double factor = a[i][column];
            factors[i][step] = factor;
            a[i][column] = 0;
            addRow(a, i, -factor, column);
            if (!b.empty()) addRow(b, i, -factor, column);
        }
    }
    // Swapping rows of a matrix swaps columns of its inverse, so the swaps are undone on columns,
    // the last one first.
    for (int step = n; step >= 1; --step) {
        const auto [row, column] = pivots[step];
        if (row == column) continue;
        for (int i = 1; i <= n; ++i) std::swap(a[i][row], a[i][column]);
    }
    return true;
}

bool Gauss(TarrayDD &a, Context &context) {
    TarrayDD none;
    return Gauss(a, none, context);
}

bool ludcmp(TarrayDD &a, TarrayI &indx, double &d) {
    const int n = a.rows();
    indx = TarrayI(n);
    d = 1;
    TarrayD scale(n);
    for (int i = 1; i <= n; ++i) {
        double largest = 0;
        for (double x : a[i]) largest = std::max(largest, std::abs(x));
        if (largest == 0) return false;
        scale[i] = 1 / largest;
    }
    for (int j = 1; j <= n; ++j) {
        int pivot = j;
        double largest = 0;
        for (int i = j; i <= n; ++i) {
            const double size = scale[i] * std::abs(a[i][j]);
            if (size < largest) continue;
            largest = size;
            pivot = i;
        }
        if (pivot != j) {
            swapRows(a, pivot, j);
            d = -d;
            scale[pivot] = scale[j];
        }
        indx[j] = pivot;
        // A zero pivot is replaced so that the divisions remain possible; the result is false only
        // for a row of zeros.
        if (a[j][j] == 0) a[j][j] = 1e-20;
        for (int i = j + 1; i <= n; ++i) {
            a[i][j] /= a[j][j];
            addScaled(a[i].begin() + j, -a[i][j], a[j].begin() + j, static_cast<std::size_t>(n - j));
        }
    }
    return true;
}

void lubksb(const TarrayDD &a, const TarrayI &indx, MutableValues b) {
    const int n = a.rows();
    for (int i = 1; i <= n; ++i) {
        // Later swaps touch only places after i, so b[i] is final here and swapping can alternate
        // with substitution.
        std::swap(b[i], b[indx[i]]);
        b[i] -= dot(a[i].begin(), b.begin(), static_cast<std::size_t>(i - 1));
    }
    for (int i = n; i >= 1; --i) {
        b[i] -= dot(a[i].begin() + i, b.begin() + i, static_cast<std::size_t>(n - i));
        b[i] /= a[i][i];
    }
}

double determinant(TarrayDD a) {
    TarrayI indx;
    double result;
    if (!ludcmp(a, indx, result)) return 0;
    // The result starts as the sign of the row swaps: rows (0, 2) and (3, 0) are swapped once and
    // give -1 * 3 * 2 = -6.
    for (int i = 1; i <= a.rows(); ++i) result *= a[i][i];
    return result;
}

} // namespace num
