/*
 * Transposes, multiplies and inverts dense matrices and solves linear systems, with indices that
 * count from 1. Gauss works in place with full pivoting and then holds the inverse against a copy
 * of the input, so that a result too sensitive to rounding is refused. ludcmp packs both triangles
 * into one matrix, which lubksb reads together with the exchanges in indx, and determinant with
 * the parity. A product goes through tiles as far as whole ones fit and through addScaled at the
 * edges.
 */
#include "numerics/linearalgebra/linear.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/linearalgebra/lanes.h"
#include "numerics/parallel.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace num {

namespace {

void swapRows(TarrayDD &a, int i, int j) { std::swap_ranges(a[i].begin(), a[i].end(), a[j].begin()); }

void addRow(TarrayDD &a, int target, double factor, int source) {
    addScaled(a[target].begin(), factor, a[source].begin(), static_cast<std::size_t>(a.columns()));
}

struct Pivot {
    int row = 0, column = 0;
    double size = 0;
};

// Takes the largest element of row i outside the columns used so far, the last of equal ones, unless the
// pivot is larger; no NaN.
void findPivot(const TarrayDD &a, int i, const Vector<char> &used, Pivot &pivot) {
    // A 0 still makes a pivot of size 0, since 0 >= 0, while a NaN fails the comparison; so row
    // stays 0 only when no candidate was a number. One mark in used serves for row and column,
    // because Gauss moves each pivot onto the diagonal.
    const Values row = a[i];
    for (int j = 1; j <= a.rows(); ++j)
        if (std::abs(row[j]) >= pivot.size && !used[j]) pivot = {i, j, std::abs(row[j])};
}

// Whether no column of a could make it singular by changes as small as the rounding errors that usual data
// carry. The scales of rows and columns do not matter.
bool isSound(const TarrayDD &a, const TarrayDD &inverse) {
    constexpr double smallestChange = 1e-13;
    // A factor on row k of a divides column k of the inverse, and one on a column of a divides a
    // row of the inverse, so the products summed here keep their values. For diag(1e-20, 1) both
    // sums are 1. A NaN compares false below and so counts as unsound.
    TarrayD sums(a.rows());
    for (int k = 1; k <= a.rows(); ++k)
        for (int i = 1; i <= a.rows(); ++i) sums[i] += std::abs(a[k][i] * inverse[i][k]);
    return std::all_of(sums.begin(), sums.end(), [](double sum) { return sum * smallestChange < 1; });
}

// A product is made in tiles whose sums stay in the processor's registers.
constexpr int tileRows = 4, tileColumns = 8;

// Adds to the tile at (top, left) the product of `depth` columns of a, from `first` on, and the same rows of
// b, of which `panel` holds the tile's columns.
[[gnu::target_clones("avx2", "default")]] void
addToTile(TarrayDD &result, int top, int left, const TarrayDD &a, int first, int depth, const double *panel) {
    const double *rows[tileRows];
    Four sums[tileRows][2];
#pragma GCC unroll 4
    for (int r = 0; r < tileRows; ++r) {
        rows[r] = &a[top + r][first];
        sums[r][0] = four(&result[top + r][left]).lanes;
        sums[r][1] = four(&result[top + r][left + 4]).lanes;
    }
    // Each step multiplies 8 neighbours from one row of b by one element of each of the 4 rows of
    // a. The terms come in ascending k, the same order as at the edges in product.
    for (int k = 0; k < depth; ++k, panel += tileColumns) {
#pragma GCC unroll 4
        for (int r = 0; r < tileRows; ++r) {
            sums[r][0] += rows[r][k] * four(panel).lanes;
            sums[r][1] += rows[r][k] * four(panel + 4).lanes;
        }
    }
#pragma GCC unroll 4
    for (int r = 0; r < tileRows; ++r) {
        four(&result[top + r][left]).lanes = sums[r][0];
        four(&result[top + r][left + 4]).lanes = sums[r][1];
    }
}

// The part of a product that whole tiles cover: its first rows and columns.
void multiplyTiles(const TarrayDD &a, const TarrayDD &b, int rows, int columns, TarrayDD &result) {
    constexpr int largestDepth = 256; // a block of a stays in the cache
    // A height must be a multiple of tileRows, as rows is, or the last tile of a block would write
    // rows that belong to the next.
    const int largestHeight = rows > 1000 ? 128 : 32;
    const double operations = 2.0 * rows * columns * b.rows();
    inBlocks(rows, largestHeight, operations, [&](int start, int end) {
        double panel[largestDepth * tileColumns];
        // Each round adds to result, which must therefore start at 0. With 600 rows in b the
        // depths are 256, 256 and 88.
        for (int first = 1; first <= b.rows(); first += largestDepth) {
            const int depth = std::min(largestDepth, b.rows() - first + 1);
            for (int left = 1; left <= columns; left += tileColumns) {
                // In b these 8 columns are a whole row apart from one k to the next. The copy sets
                // them side by side, and all tiles of the block at this left share it.
                for (int k = 0; k < depth; ++k)
                    std::memcpy(panel + k * tileColumns, &b[first + k][left], tileColumns * sizeof(double));
                for (int top = start; top <= end; top += tileRows)
                    addToTile(result, top, left, a, first, depth, panel);
            }
        }
    });
}

} // namespace

TarrayDD transposed(const TarrayDD &a) {
    constexpr int strip = 32; // so many rows of the result stay in the cache
    TarrayDD result(a.columns(), a.rows());
    for (int first = 1; first <= a.columns(); first += strip) {
        const int last = std::min(first + strip - 1, a.columns());
        for (int i = 1; i <= a.rows(); ++i)
            for (int j = first; j <= last; ++j) result[j][i] = a[i][j];
    }
    return result;
}

TarrayDD product(const TarrayDD &a, const TarrayDD &b) {
    TarrayDD result(a.rows(), b.columns());
    // For 10 rows and 20 columns the tiles cover 8 rows and 16 columns. The loop below then adds
    // columns 17 to 20 of rows 1 to 8 and the whole of rows 9 and 10.
    const int rows = a.rows() / tileRows * tileRows, columns = b.columns() / tileColumns * tileColumns;
    multiplyTiles(a, b, rows, columns, result);
    for (int i = 1; i <= a.rows(); ++i) {
        const int done = i <= rows ? columns : 0;
        const auto rest = static_cast<std::size_t>(b.columns() - done);
        if (rest == 0) continue;
        for (int k = 1; k <= b.rows(); ++k)
            addScaled(result[i].begin() + done, a[i][k], b[k].begin() + done, rest);
    }
    return result;
}

bool Gauss(TarrayDD &a, TarrayDD &b, Context &context) {
    const int n = a.rows();
    Vector<char> used(n);
    Vector<Pivot> pivots(n);
    // The elimination overwrites a, and isSound needs both the matrix and its inverse.
    const TarrayDD original = a;
    const auto illConditioned = [&context] {
        context.fail("Error in Gauss - ill conditioned matrix");
        return false;
    };

    constexpr int height = 64; // of the blocks of rows that processors share
    // Each block writes only its own slot: one that starts at row 65 takes 65 / 64 = 1.
    std::vector<Pivot> largest(static_cast<std::size_t>(n / height + 1));
    Pivot next;
    for (int i = 1; i <= n; ++i) findPivot(a, i, used, next);
    for (int step = 1; step <= n; ++step) {
        if (context.stopAsked()) return false;
        const auto [row, column, size] = pivots[step] = next;
        if (row == 0) {
            context.fail("Error in Gauss - singular matrix");
            return false;
        }
        if (size < 1e-30) return illConditioned();

        // Must be set before the search below, which would otherwise consider this row and column
        // again.
        used[column] = true;
        if (row != column) {
            swapRows(a, row, column);
            if (!b.empty()) swapRows(b, row, column);
        }
        const double inverse = 1 / a[column][column];
        // The pivot column is no longer needed, so the inverse grows in its place, from a column
        // of the unit matrix. With rows (4, 2) and (2, 3) the first step gives (0.25, 0.5) and
        // (-0.5, 2), the second (0.375, -0.25) and (-0.25, 0.5), which is the inverse.
        a[column][column] = 1;
        for (double &x : a[column]) x *= inverse;
        if (!b.empty())
            for (double &x : b[column]) x *= inverse;

        // The next pivot is sought in each row while that is in the cache.
        std::ranges::fill(largest, Pivot());
        inBlocks(n, height, 2.0 * n * n, [&, column = column](int first, int last) {
            Pivot &pivot = largest[static_cast<std::size_t>(first / height)];
            for (int i = first; i <= last; ++i) {
                if (i == column) continue;
                const double factor = a[i][column];
                a[i][column] = 0;
                addRow(a, i, -factor, column);
                if (!b.empty()) addRow(b, i, -factor, column);
                if (!used[i]) findPivot(a, i, used, pivot);
            }
        });
        next = {};
        // Going through the blocks in order with >= takes the last of equal elements, as a single
        // scan would, whichever block was finished first.
        for (const Pivot &pivot : largest)
            if (pivot.row > 0 && pivot.size >= next.size) next = pivot;
    }
    // Exchanged rows of a matrix mean exchanged columns of its inverse, so these are put back, the
    // last exchange first. The solutions in b are already in order.
    for (int step = n; step >= 1; --step) {
        const auto &[row, column, size] = pivots[step];
        if (row == column) continue;
        for (int i = 1; i <= n; ++i) std::swap(a[i][row], a[i][column]);
    }
    return isSound(original, a) || illConditioned();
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
        // Serves only to compare pivots; a itself is not scaled. The 1 in a row (1, 1000) counts
        // as 0.001 and loses to the 1 in a row (1, 1).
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
            // The former row j now lies at pivot and needs its scale there; scale[j] is not read
            // again.
            scale[pivot] = scale[j];
        }
        indx[j] = pivot;
        // Keeps the divisions below finite when the column has nothing left. The 1e-20 also enters
        // the determinant.
        if (a[j][j] == 0) a[j][j] = 1e-20;
        for (int i = j + 1; i <= n; ++i) {
            // The factor stays where it cleared the element and so becomes part of L, whose
            // diagonal of ones is not stored.
            a[i][j] /= a[j][j];
            addScaled(a[i].begin() + j, -a[i][j], a[j].begin() + j, static_cast<std::size_t>(n - j));
        }
    }
    return true;
}

void lubksb(const TarrayDD &a, const TarrayI &indx, MutableValues b) {
    const int n = a.rows();
    for (int i = 1; i <= n; ++i) {
        // The exchanges can be made along the way because indx[i] is never less than i: elements
        // already reduced do not move again.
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
    // The product starts from the parity. Rows (0, 1) and (1, 0) need one exchange and then have
    // pivots 1 and 1, which gives -1.
    for (int i = 1; i <= a.rows(); ++i) result *= a[i][i];
    return result;
}

} // namespace num
