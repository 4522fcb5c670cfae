/*
 * Finds eigenvalues and eigenvectors of symmetric matrices by two routes. The Jacobi routines
 * rotate pairs of rows and columns until nothing is left above the diagonal. The others scale the
 * matrix, reduce it to tridiagonal form and let tqli turn that into eigenvalues; the Householder
 * vectors stay in the rows of a until reflectBack needs them. Both routes collect their rotations
 * and apply them to the vectors together at the end.
 */
#include "numerics/linearalgebra/eigen.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/reflections.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <cmath>
#include <deque>

namespace num {

namespace {

std::size_t length(int n) { return static_cast<std::size_t>(n); }

TarrayDD identity(int n) {
    TarrayDD result(n, n);
    for (int i = 1; i <= n; ++i) result[i][i] = 1;
    return result;
}

double sumAboveDiagonal(const TarrayDD &a) {
    double sum = 0;
    for (int p = 1; p < a.rows(); ++p)
        for (int q = p + 1; q <= a.rows(); ++q) sum += std::abs(a[p][q]);
    return sum;
}

// The tangent of the angle that clears an element between diagonal elements h apart.
double jacobiTangent(double element, double h, bool tiny) {
    // theta would be huge here and its square might overflow; 1 / (2 theta) is then accurate
    // enough.
    if (tiny) return element / h;
    const double theta = 0.5 * h / element;
    // This is the smaller root of t^2 + 2 theta t = 1, so the angle is at most 45 degrees; h = 0
    // gives t = 1.
    const double t = 1 / (std::abs(theta) + std::sqrt(1 + theta * theta));
    return theta < 0 ? -t : t;
}

// Rotates rows and columns p and q of the triangle above the diagonal.
void rotateTriangle(TarrayDD &a, int p, int q, double s, double tau) {
    // With tau = s / (1 + c) the results equal c x - s y and c y + s x, written as corrections to
    // the old values to lose less to rounding.
    const auto turn = [s, tau](double &x, double &y) {
        const double g = x, h = y;
        x = g - s * (h + g * tau);
        y = h + s * (g - h * tau);
    };
    // Three runs are needed because an element below the diagonal is reached through its mirror
    // image above it.
    for (int j = 1; j < p; ++j) turn(a[j][p], a[j][q]);
    for (int j = p + 1; j < q; ++j) turn(a[p][j], a[j][q]);
    for (int j = q + 1; j <= a.rows(); ++j) turn(a[p][j], a[q][j]);
}

} // namespace

bool jacobi(const TarrayDD &a, TarrayD &d, TarrayDD &v, Context &context) {
    if (allEqual(allValues(a))) {
        context.fail("Degenerate input matrix for eigenanalysis - aborting");
        return false;
    }
    return jacobiRotations(a, d, v, context);
}

bool jacobiRotations(TarrayDD a, TarrayD &d, TarrayDD &v, Context &context) {
    constexpr int maximumSweeps = 50;
    constexpr double negligible = 6e-8;
    const int n = a.rows();
    d = TarrayD(n);
    for (int i = 1; i <= n; ++i) d[i] = a[i][i];
    v = identity(n);
    ColumnRotations rotations(v);

    for (int sweep = 1; sweep <= maximumSweeps && !context.stopAsked(); ++sweep) {
        const double sum = sumAboveDiagonal(a);
        if (sum == 0) {
            rotations.apply();
            return true;
        }
        if (!std::isfinite(sum)) break;
        // The first three sweeps pass over small elements: for n = 10 and a sum of 50, those up to
        // 0.1.
        const double threshold = sweep < 4 ? 0.2 * sum / (double(n) * n) : 0;
        for (int p = 1; p < n && !context.stopAsked(); ++p)
            for (int q = p + 1; q <= n; ++q) {
                const double element = a[p][q], g = 100 * std::abs(element);
                // From the fifth sweep on, an element negligible beside both diagonal values is
                // set to zero without a rotation, which helps the sum to reach exactly 0.
                if (sweep > 4 && std::abs(d[p]) * negligible >= g && std::abs(d[q]) * negligible >= g) {
                    a[p][q] = 0;
                    continue;
                }
                if (std::abs(element) <= threshold) continue;
                const double h = d[q] - d[p];
                const double t = jacobiTangent(element, h, std::abs(h) * negligible >= g);
                const double c = 1 / std::sqrt(1 + t * t), s = t * c;
                // With 2 and 2 on the diagonal and 1 beside them, t is 1 and the values become 1
                // and 3.
                d[p] -= t * element;
                d[q] += t * element;
                a[p][q] = 0;
                rotateTriangle(a, p, q, s, s / (1 + c));
                rotations.add(q, p, c, s);
            }
    }
    rotations.apply();
    if (!context.stopAsked()) context.fail("Jacobi did not converge");
    return false;
}

namespace {

// The square of the length of a Householder vector over 2, for each row; 0 where none was needed.
using HalfSquares = TarrayD;

// Reduces the lower triangle of a to tridiagonal form: d is the diagonal and e[2..n] lies beside it. Row i
// keeps the Householder vector that cleared it. Each pass over the rows above applies the change of the step
// before and gathers the product with the new vector.
HalfSquares reduceToTridiagonal(TarrayDD &a, TarrayD &d, TarrayD &e, const Context &context) {
    const int n = a.rows();
    // The extra element h[n + 1] stays 0 and makes applyChange do nothing in the first pass, which
    // has no step before it.
    HalfSquares h(n + 1);
    TarrayD change(n), product(n);
    const auto applyChange = [&](int row, int step) {
        if (h[step] == 0) return;
        // Together the two calls subtract u q' + q u' from the row up to its diagonal, u being row
        // `step` and q the vector in change.
        addScaled(a[row].begin(), -a[step][row], change.begin(), length(row));
        addScaled(a[row].begin(), -change[row], a[step].begin(), length(row));
    };
    for (int i = n; i >= 2 && !context.stopAsked(); --i) {
        const int l = i - 1;
        const MutableValues u = a[i];
        applyChange(i, i + 1);
        d[i] = u[i];
        e[i] = u[l];
        const double square = dot(u.begin(), u.begin(), length(l));
        if (l > 1 && square >= tinySquare) {
            // The sign opposite to that of u[l] avoids cancellation in u[l] - e[i]. For (3, 4) e
            // is -5, u becomes (3, 9) and h is 25 + 20 = 45, half of 90.
            e[i] = u[l] >= 0 ? -std::sqrt(square) : std::sqrt(square);
            h[i] = square - u[l] * e[i];
            u[l] -= e[i];
        }

        std::fill(product.begin(), product.end(), 0.0);
        for (int j = 1; j <= l; ++j) {
            // Row j must be up to date before it enters the product. It also stands for the column
            // above the diagonal, so its elements left of the diagonal are multiplied by u[j] as
            // well.
            applyChange(j, i + 1);
            if (h[i] == 0) continue;
            product[j] += dot(a[j].begin(), u.begin(), length(j));
            addScaled(product.begin(), u[j], a[j].begin(), length(j - 1));
        }
        // The loop above still reads the old change, which is why the product is gathered in an
        // array of its own.
        std::swap(change, product);
        if (h[i] == 0) continue;
        for (int j = 1; j <= l; ++j) change[j] /= h[i];
        addScaled(change.begin(), -dot(change.begin(), u.begin(), length(l)) / (2 * h[i]), u.begin(),
                  length(l));
    }
    d[1] = a[1][1];
    return h;
}

// Multiplies each row of `vectors` by the reflections that reduceToTridiagonal has left in a.
void reflectBack(const TarrayDD &a, const HalfSquares &h, TarrayDD &vectors, const Context &context) {
    std::vector<Reflection> reflections;
    for (int i = 2; i <= a.rows(); ++i) reflections.push_back({a[i].begin(), 1, i - 1, h[i]});
    reflectRows(vectors, 1, reflections, context);
}

// QL iteration: d becomes the eigenvalues. rotate(x, y, c, s) is told each rotation of two columns that makes
// the matrix of the reduction their vectors.
template <class Rotate> bool tqli(TarrayD &d, TarrayD &e, Rotate rotate, Context &context) {
    constexpr int maximumSteps = 100000;
    const int n = d.size();
    // Moves e[2..n] to e[1..n-1], so that e[i] now links d[i] and d[i + 1].
    std::rotate(e.begin(), e.begin() + 1, e.end());
    e[n] = 0;
    const auto blockEnd = [&](int l) {
        int m = l;
        for (; m < n; ++m) {
            const double size = std::abs(d[m]) + std::abs(d[m + 1]);
            // An element counts as zero when adding it leaves the sum of its neighbours unchanged
            // in floating point.
            if (std::abs(e[m]) + size == size) break;
        }
        return m;
    };
    const auto step = [&](int l, int m) {
        // The shift is the eigenvalue nearer to d[l] of the 2 by 2 matrix at l; g then starts as
        // d[m] less that shift.
        double g = (d[l + 1] - d[l]) / (2 * e[l]);
        const double root = pythag(g, 1.0);
        g = d[m] - d[l] + e[l] / (g >= 0 ? g + root : g - root);
        double s = 1, c = 1, p = 0;
        for (int i = m - 1; i >= l; --i) {
            const double f = s * e[i], b = c * e[i];
            double r = pythag(f, g);
            e[i + 1] = r;
            // The block splits here, since e[i + 1] has just become 0. The rotations reported so
            // far remain valid.
            if (r == 0) {
                d[i + 1] -= p;
                e[m] = 0;
                return;
            }
            s = f / r;
            c = g / r;
            g = d[i + 1] - p;
            r = (d[i] - g) * s + 2 * c * b;
            p = s * r;
            d[i + 1] = g + p;
            g = c * r - b;
            rotate(i + 1, i, c, s);
        }
        d[l] -= p;
        e[l] = g;
        // The first rotation wrote to e[m], which lies beyond the block and has to be zero again.
        e[m] = 0;
    };

    for (int l = 1; l <= n && !context.stopAsked(); ++l) {
        int m = blockEnd(l);
        for (int count = 0; m != l; ++count) {
            if (count == maximumSteps) {
                context.fail("Eigenanalysis did not converge");
                return false;
            }
            step(l, m);
            // A step may split the block, so its end is looked up afresh; d[l] is final once m
            // equals l.
            m = blockEnd(l);
        }
    }
    return !context.stopAsked();
}

} // namespace

bool eigensym(TarrayDD a, TarrayD &d, TarrayDD &vecs, Context &context) {
    const std::optional<int> exponent = scaleToOne(a);
    if (!exponent) {
        context.fail("Eigenanalysis did not converge");
        return false;
    }
    d = TarrayD(a.rows());
    if (a.empty()) {
        vecs = {};
        return true;
    }
    TarrayD e(a.rows());
    vecs = identity(a.rows());
    // The inner call finishes first and leaves its vectors in a, where reflectBack reads them. The
    // product comes out transposed, hence the next line.
    reflectBack(a, reduceToTridiagonal(a, d, e, context), vecs, context);
    a = transposed(vecs);
    ColumnRotations rotations(a);
    const bool converged = tqli(
        d, e, [&](int x, int y, double c, double s) { rotations.add(x, y, c, s); }, context);
    rotations.apply();
    // Scaling by a power of two scales the eigenvalues alike and leaves the vectors as they are.
    for (double &x : d) x = std::ldexp(x, *exponent);
    vecs = std::move(a);
    return converged;
}

namespace {

// Selection sort, descending; returns where each value came from.
TarrayI sortDescending(TarrayD &d) {
    const int n = d.size();
    TarrayI order = numbersUpTo(n);
    for (int i = 1; i < n; ++i) {
        int k = i;
        // Equality counts, so the last of equal values is taken: 2, 5, 5 gives the order 3, 2, 1.
        for (int j = i + 1; j <= n; ++j)
            if (d[j] >= d[k]) k = j;
        std::swap(d[i], d[k]);
        std::swap(order[i], order[k]);
    }
    return order;
}

} // namespace

// The rotations are kept until it is known which vectors are wanted, then applied to those alone, last first.
bool eigenleading(TarrayDD a, int count, TarrayD &d, TarrayDD &vecs, Context &context) {
    const std::optional<int> exponent = scaleToOne(a);
    if (!exponent) {
        context.fail("Eigenanalysis did not converge");
        return false;
    }
    const int n = a.rows();
    d = TarrayD(n);
    vecs = {};
    if (n == 0) return true;
    TarrayD e(n);
    const HalfSquares h = reduceToTridiagonal(a, d, e, context);
    std::deque<ColumnRotations<double>::Rotation> made;
    const auto keep = [&](int x, int y, double c, double s) {
        if (count > 0) made.push_front({x, y, c, s});
    };
    if (!tqli(d, e, keep, context)) return false;
    const TarrayI order = sortDescending(d);
    for (double &x : d) x = std::ldexp(x, *exponent);

    TarrayDD vectors(count, n);
    // Each row starts as the unit vector of one wanted value, so count must not exceed n.
    for (int k = 1; k <= count; ++k) vectors[k][order[k]] = 1;
    ColumnRotations rotations(vectors);
    // These rows are multiplied by the transposed rotations, which is why the sign of s is
    // reversed.
    for (const auto &[x, y, c, s] : made) rotations.add(x, y, c, -s);
    rotations.apply();
    reflectBack(a, h, vectors, context);
    vecs = transposed(vectors);
    return !context.stopAsked();
}

void eigsrt(TarrayD &d, TarrayDD &v) { orderColumns(v, sortDescending(d)); }

void selsort3(TarrayD &d, TarrayDD &u, TarrayDD &v) {
    const TarrayI order = sortDescending(d);
    orderColumns(u, order);
    orderColumns(v, order);
}

} // namespace num
