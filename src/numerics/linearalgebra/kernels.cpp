/*
 * Provides the inner loops of the matrix routines. dot and addScaled work along runs of adjacent
 * numbers, four at a time for double and one by one for long double. ColumnRotations::apply copies
 * the matrix in strips of rows, has rotateStrip carry out the whole list of collected rotations on
 * each, and copies the result back. scaleToOne and orderColumns change a matrix in place.
 */
#include "numerics/linearalgebra/kernels.h"

#include "numerics/linearalgebra/lanes.h"
#include "numerics/parallel.h"

#include <algorithm>
#include <cmath>

namespace num {

namespace {

// Has to be a multiple of 4, because the double version of rotateStrip takes a column in fours and
// has no loop for a remainder.
constexpr int stripRows = 32;

// A strip holds its columns one after the other, each with stripRows elements.
[[gnu::target_clones("avx2", "default")]] void
rotateStrip(double *strip, const std::vector<ColumnRotations<double>::Rotation> &rotations) {
    // The order of the list matters, since a later rotation may use a column that an earlier one
    // has changed.
    for (const auto &[x, y, c, s] : rotations) {
        double *first = strip + static_cast<std::ptrdiff_t>(x) * stripRows;
        double *second = strip + static_cast<std::ptrdiff_t>(y) * stripRows;
        for (int i = 0; i < stripRows; i += 4) {
            const Four p = four(first + i).lanes, q = four(second + i).lanes;
            four(first + i).lanes = p * c + q * s;
            four(second + i).lanes = q * c - p * s;
        }
    }
}

void rotateStrip(long double *strip, const std::vector<ColumnRotations<long double>::Rotation> &rotations) {
    for (const auto &[x, y, c, s] : rotations) {
        long double *first = strip + static_cast<std::ptrdiff_t>(x) * stripRows;
        long double *second = strip + static_cast<std::ptrdiff_t>(y) * stripRows;
        for (int i = 0; i < stripRows; ++i) {
            const long double p = first[i], q = second[i];
            first[i] = p * c + q * s;
            second[i] = q * c - p * s;
        }
    }
}

} // namespace

[[gnu::target_clones("avx2", "default")]] double dot(const double *x, const double *y, std::size_t n) {
    Four a{}, b{}, c{}, d{};
    std::size_t i = 0;
    // Four independent sums let the processor overlap the additions. For n = 23 this loop takes 16
    // elements, the next 4 and the last 3. The order of adding differs from a plain loop, and so
    // may the last digits.
    for (; i + 16 <= n; i += 16) {
        a += four(x + i).lanes * four(y + i).lanes;
        b += four(x + i + 4).lanes * four(y + i + 4).lanes;
        c += four(x + i + 8).lanes * four(y + i + 8).lanes;
        d += four(x + i + 12).lanes * four(y + i + 12).lanes;
    }
    for (; i + 4 <= n; i += 4) a += four(x + i).lanes * four(y + i).lanes;
    a += b + (c + d);
    double sum = sumOfFour(a);
    for (; i < n; ++i) sum += x[i] * y[i];
    return sum;
}

[[gnu::target_clones("avx2", "default")]] void addScaled(double *y, double factor, const double *x,
                                                         std::size_t n) {
    std::size_t i = 0;
    for (; i + 4 <= n; i += 4) four(y + i).lanes += factor * four(x + i).lanes;
    for (; i < n; ++i) y[i] += factor * x[i];
}

long double dot(const long double *x, const long double *y, std::size_t n) {
    long double sum = 0;
    for (std::size_t i = 0; i < n; ++i) sum += x[i] * y[i];
    return sum;
}

void addScaled(long double *y, long double factor, const long double *x, std::size_t n) {
    for (std::size_t i = 0; i < n; ++i) y[i] += factor * x[i];
}

template <class Real> std::optional<int> scaleToOne(Matrix<Real> &a) {
    Real largest = 0;
    for (int i = 1; i <= a.rows(); ++i)
        for (Real x : a[i]) {
            // NaN and infinity are refused before any element has been changed.
            if (!std::isfinite(x)) return {};
            largest = std::max(largest, std::abs(x));
        }
    // The largest size normally ends up between 1 and 2: 12 has exponent 3 and becomes 12 / 8 =
    // 1.5. The bound of -1000 keeps the scale finite for the tiniest doubles, and zeros alone get
    // exponent 0.
    const int exponent = largest > 0 ? std::max(std::ilogb(largest), -1000) : 0;
    const Real scale = std::ldexp(Real(1), -exponent);
    for (int i = 1; i <= a.rows(); ++i)
        for (Real &x : a[i]) x *= scale;
    return exponent;
}

template std::optional<int> scaleToOne(TarrayDD &);
template std::optional<int> scaleToOne(TarrayEE &);

void orderColumns(TarrayDD &a, const TarrayI &order) {
    TarrayD old;
    for (int i = 1; i <= a.rows(); ++i) {
        const View<double> row = a[i];
        // The assignments overwrite elements that may still have to be read, so they read from a
        // copy of the row.
        old = TarrayD(row);
        for (int j = 1; j <= order.size(); ++j) row[j] = old[order[j]];
    }
}

template <class Real> void ColumnRotations<Real>::apply() {
    if (rotations.empty()) return;
    const int columns = matrix.columns();
    // Counts four multiplications and two additions for each row and rotation.
    const double operations = 6.0 * matrix.rows() * static_cast<double>(rotations.size());
    inBlocks(matrix.rows(), stripRows, operations, [&](int top, int bottom) {
        // Each block has a strip of its own and the rotations are only read, so blocks do not
        // depend on one another. A block of fewer rows leaves zeros in the strip, which stay zeros
        // when rotated.
        std::vector<Real> strip(static_cast<std::size_t>(columns) * stripRows);
        const int rows = bottom - top + 1;
        for (int i = 0; i < rows; ++i) {
            const Real *row = matrix[top + i].begin();
            for (int j = 0; j < columns; ++j) strip[static_cast<std::size_t>(j) * stripRows + i] = row[j];
        }
        rotateStrip(strip.data(), rotations);
        for (int i = 0; i < rows; ++i) {
            Real *row = matrix[top + i].begin();
            for (int j = 0; j < columns; ++j) row[j] = strip[static_cast<std::size_t>(j) * stripRows + i];
        }
    });
    // Without this a second call would turn the columns again.
    rotations.clear();
}

template class ColumnRotations<double>;
template class ColumnRotations<long double>;

} // namespace num
