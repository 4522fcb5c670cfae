/*
 * Turns a matrix into a lower triangle by one reflection per row and multiplies others by the
 * orthonormal factor. The constructor leaves each vector in the row that it clears, and the
 * reflections point there, so the storage of a must stay put while they are used. After a stop the
 * form is incomplete.
 */
#include "numerics/linearalgebra/reflections.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/parallel.h"

#include <cmath>

namespace num {

namespace {

void reflect(MutableValues x, const Reflection &reflection) {
    if (reflection.h == 0) return;
    double *part = &x[reflection.first];
    const auto length = static_cast<std::size_t>(reflection.length);
    if (const double along = dot(part, reflection.u, length); along != 0)
        addScaled(part, -along / reflection.h, reflection.u, length);
}

} // namespace

void reflectRows(TarrayDD &a, int firstRow, std::span<const Reflection> reflections, const Context &context) {
    const int rows = a.rows() - firstRow + 1;
    // With 500 columns 8 rows go together, with 100 columns 16. Rows do not affect each other, so
    // the grouping leaves the result alone.
    const int together = std::clamp(4000 / std::max(1, a.columns()), 4, 16); // rows that stay in the cache
    const double operations = 4.0 * rows * a.columns() * static_cast<double>(reflections.size());
    inBlocks(rows, together, operations, [&](int first, int last) {
        if (context.stopAsked()) return;
        for (const Reflection &reflection : reflections)
            for (int i = first; i <= last; ++i) reflect(a[firstRow - 1 + i], reflection);
    });
}

// The reflections of a panel of rows are found one after the other, then applied to all later rows at once.
TriangularForm::TriangularForm(TarrayDD matrix, const Context &context)
    : a(std::move(matrix)), diagonal(a.rows()) {
    constexpr int panel = 16;
    for (int first = 1; first <= a.rows() && !context.stopAsked(); first += panel) {
        const int last = std::min(first + panel - 1, a.rows());
        for (int i = first; i <= last; ++i) {
            double *u = &a[i][i];
            const int length = a.columns() - i + 1;
            const double square = dot(u, u, static_cast<std::size_t>(length));
            diagonal[i] = square < tinySquare ? 0 : -std::copysign(std::sqrt(square), u[0]);
            // Needs u[0] before it changes below. For (3, 4) the diagonal is -5, h is 25 + 15 = 40
            // and u becomes (8, 4).
            reflections.push_back({u, i, length, square < tinySquare ? 0 : square - u[0] * diagonal[i]});
            u[0] -= diagonal[i];
            for (int k = i + 1; k <= last; ++k) reflect(a[k], reflections.back());
        }
        // With one reflection per row, those of this panel start at index first - 1.
        reflectRows(a, last + 1, std::span(reflections).subspan(static_cast<std::size_t>(first - 1)),
                    context);
    }
}

TarrayDD TriangularForm::triangle() const {
    TarrayDD result(a.rows(), a.rows());
    for (int i = 1; i <= a.rows(); ++i) {
        std::copy_n(a[i].begin(), i - 1, result[i].begin());
        // In a this place holds the first element of u.
        result[i][i] = diagonal[i];
    }
    return result;
}

TarrayDD TriangularForm::timesQ(const TarrayDD &b, const Context &context) const {
    TarrayDD result(b.rows(), a.columns());
    for (int i = 1; i <= b.rows(); ++i) std::copy(b[i].begin(), b[i].end(), result[i].begin());
    // The reflections in turn made L from a, so the way back takes them from the last to the
    // first.
    reflectRows(result, 1, std::vector(reflections.rbegin(), reflections.rend()), context);
    return result;
}

} // namespace num
