// Inner loops of the dense linear algebra, over contiguous memory.
#pragma once

#include "numerics/arrays.h"

#include <cstddef>
#include <optional>
#include <vector>

namespace num {

double dot(const double *x, const double *y, std::size_t n);
long double dot(const long double *x, const long double *y, std::size_t n);

// y += factor * x
void addScaled(double *y, double factor, const double *x, std::size_t n);
void addScaled(long double *y, long double factor, const long double *x, std::size_t n);

// Squared lengths below this, in a matrix scaled to 1, are taken as 0.
inline constexpr double tinySquare = 1e-280;

// Multiplies the matrix by a power of 2, which is exact, so that no square of an element overflows. Returns
// the exponent that undoes it; none when an element is not finite.
template <class Real> std::optional<int> scaleToOne(Matrix<Real> &a);

// Column j becomes the former column order[j].
void orderColumns(TarrayDD &a, const TarrayI &order);

// Plane rotations of the columns of a matrix: (x, y) := (c x + s y, c y - s x).
// They are gathered and then applied to a few rows at a time, which stay in the cache meanwhile.
template <class Real> class ColumnRotations {
public:
    explicit ColumnRotations(Matrix<Real> &matrix) : matrix(matrix) {}

    void add(int x, int y, Real c, Real s) {
        if (rotations.size() == limit) apply();
        rotations.push_back({x - 1, y - 1, c, s});
    }
    void apply();

    struct Rotation {
        int x, y;
        Real c, s;
    };

private:
    static constexpr std::size_t limit = 1 << 16;

    Matrix<Real> &matrix;
    std::vector<Rotation> rotations;
};

} // namespace num
