/*
 * Decomposes matrices into U, singular values w and V, and uses the parts to solve systems and to
 * form pseudoinverses. decompose scales the matrix and has Decomposition reduce it to two
 * diagonals, build U in place of a and V beside it, and rotate until the upper diagonal is
 * negligible. Matrices with more columns than rows, or with many more rows, can first be reduced
 * to a small triangle. The values come out in no particular order until svdsort arranges them.
 */
#include "numerics/linearalgebra/svd.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/reflections.h"
#include "numerics/vectors.h"

#include <algorithm>
#include <cmath>

namespace num {

namespace {

template <class Real> Real withSign(Real size, Real sign) {
    return sign >= 0 ? std::abs(size) : -std::abs(size);
}

// Golub and Reinsch's decomposition. Between the steps the reflections are kept in a: those from the left
// in the columns on and below the diagonal, those from the right in the rows beyond it.
template <class Real> class Decomposition {
public:
    Decomposition(Matrix<Real> &a, Vector<Real> &w, Matrix<Real> &v, const Context &context)
        : a(a), w(w), v(v), context(context), m(a.rows()), n(a.columns()), offDiagonal(n) {}

    void bidiagonalise();
    void accumulateRight();
    void accumulateLeft();
    void dropLeft() { a = {}; }
    bool diagonalise(); // false when a value does not converge

private:
    Real reflectRow(int i, Vector<Real> &scaled);
    // True when x is lost in rounding beside norm, so the measure adapts to Real: in double, with
    // norm 1, 1e-17 is negligible and 1e-15 is not. With norm 0 only 0 is. bidiagonalise must have
    // set norm before.
    bool negligible(Real x) const { return std::abs(x) + norm == norm; }
    int findSplit(int k);
    void cancel(int l, int k);
    void qrStep(int l, int k);

    static std::size_t length(int from, int to) { return static_cast<std::size_t>(to - from + 1); }

    Matrix<Real> &a;
    Vector<Real> &w;
    Matrix<Real> &v;
    const Context &context;
    const int m, n;
    Vector<Real> offDiagonal; // [i] lies above w[i]
    Real norm = 0;
    // These hold references to a and v, so they must be declared after them.
    ColumnRotations<Real> left{a}, right{v};
};

// Makes row i beyond the diagonal a reflection that clears it, and returns the element that remains.
template <class Real> Real Decomposition<Real>::reflectRow(int i, Vector<Real> &scaled) {
    const int l = i + 1;
    std::fill(scaled.begin(), scaled.end(), Real(0));
    if (i > m || i == n) return 0;
    const std::size_t count = length(l, n);
    Real *row = &a[i][l];
    const Real square = dot(row, row, count);
    if (square < tinySquare) return 0;
    // The sign opposite to row[0] makes row[0] - g a sum of two sizes, in which no digits cancel.
    const Real g = -withSign(std::sqrt(square), row[0]);
    // h is negative, so the reflection is added: x += (x.row) scaled. For (3, 4) g is -5, h is
    // -40, the row becomes (8, 4) and scaled (-0.2, -0.1); applied to (3, 4) itself this gives
    // (-5, 0).
    const Real h = row[0] * g - square;
    row[0] -= g;
    addScaled(&scaled[l], 1 / h, row, count);
    return g;
}

// One pass over the remaining rows for each column: it applies the reflections of column and row i and
// gathers the products of the next column with all others, from which the next reflection follows.
template <class Real> void Decomposition<Real>::bidiagonalise() {
    Vector<Real> products(n), fromLeft(n), fromRight(n);
    // products[j] is the product of the current column with column j over the rows not yet
    // finished, so products[i] is the squared length from which the reflection of column i
    // follows.
    for (int k = 1; k <= m; ++k) addScaled(&products[1], a[k][1], &a[k][1], length(1, n));

    for (int i = 1; i <= n && !context.stopAsked(); ++i) {
        const int l = i + 1;
        std::fill(fromLeft.begin(), fromLeft.end(), Real(0));
        w[i] = 0;
        if (i <= m && products[i] >= tinySquare) {
            const Real f = a[i][i];
            const Real g = -withSign(std::sqrt(products[i]), f);
            const Real h = f * g - products[i];
            // The reflection vector differs from column i only in its first element, f - g instead
            // of f. Its product with column j is therefore products[j] less g times a[i][j],
            // without another pass over the rows.
            for (int j = l; j <= n; ++j) fromLeft[j] = (products[j] - g * a[i][j]) / h;
            a[i][i] = f - g;
            // Row i must be complete before reflectRow makes the next reflection from it; the
            // later rows wait for the pass below.
            for (int j = l; j <= n; ++j) a[i][j] += a[i][i] * fromLeft[j];
            w[i] = g;
        }
        const Real next = reflectRow(i, fromRight);
        norm = std::max(norm, std::abs(w[i]) + std::abs(offDiagonal[i]));
        // There is no column after the last, and offDiagonal[l] would lie outside the vector.
        if (i == n) break;
        offDiagonal[l] = next;

        std::fill(products.begin(), products.end(), Real(0));
        const std::size_t count = length(l, n);
        for (int k = l; k <= m; ++k) {
            Real *row = &a[k][l];
            addScaled(row, a[k][i], &fromLeft[l], count);
            // The left reflection has to be in the row already, as the product with row i is taken
            // from the updated values. The sums for the next column come last for the same reason.
            if (next != 0) addScaled(row, dot(row, &a[i][l], count), &fromRight[l], count);
            addScaled(&products[l], row[0], row, count);
        }
    }
}

// The reflections are multiplied from the last to the first. Each pass applies one and gathers the products
// that the next one needs.
template <class Real> void Decomposition<Real>::accumulateRight() {
    Vector<Real> products(n), next(n);
    for (int i = n; i >= 1 && !context.stopAsked(); --i) {
        const int l = i + 1;
        const bool reflects = i < n && offDiagonal[l] != 0, nextReflects = i > 1 && offDiagonal[i] != 0;
        std::fill(next.begin(), next.end(), Real(0));
        // Row i of v is still a row of the unit matrix, so its share in the products is this one
        // element. The rows below add theirs in the loop.
        if (nextReflects) next[i] = a[i - 1][i];
        v[i][i] = 1;
        for (int k = l; k <= n; ++k) {
            Real *row = &v[k][l];
            // The divisors together are the h of reflectRow, since g (row[0] - g) = row[0] g -
            // square. For (3, 4) that is -5 times 8 = -40.
            if (reflects) addScaled(row, a[i][k] / a[i][l] / offDiagonal[l], &products[l], length(l, n));
            if (nextReflects) addScaled(&next[l], a[i - 1][k], row, length(l, n));
        }
        std::swap(products, next);
    }
}

template <class Real> void Decomposition<Real>::accumulateLeft() {
    Vector<Real> products(n), next(n);
    for (int i = std::min(m, n); i >= 1 && !context.stopAsked(); --i) {
        const Real h = w[i] * a[i][i];
        // Beyond the diagonal lay a reflection from the right, which accumulateRight has already
        // used. U needs zeros there before the reflection is applied.
        std::fill(a[i].begin() + i, a[i].end(), Real(0));
        std::fill(next.begin(), next.end(), Real(0));
        for (int k = i; k <= m; ++k) {
            Real *row = &a[k][i];
            // Uses row[0] as an element of the reflection vector, so it must precede the line that
            // turns it into an element of U.
            if (h != 0) addScaled(row + 1, row[0] / h, products.begin() + i, length(i + 1, n));
            // Column i was a unit vector, and its reflection is the vector divided by w[i], plus 1
            // on the diagonal. Where w[i] is 0 nothing is reflected and the unit vector remains,
            // so U keeps orthonormal columns even for a singular matrix.
            row[0] = h != 0 ? row[0] / w[i] : 0;
            if (k == i) row[0] += 1;
            if (i > 1) addScaled(&next[i], a[k][i - 1], row, length(i, n));
        }
        std::swap(products, next);
    }
}

// The first row of the block that ends at k and has no negligible element above its diagonal.
template <class Real> int Decomposition<Real>::findSplit(int k) {
    for (int l = k;; --l) {
        // The test for l == 1 comes first, so that w[0] is never read.
        if (l == 1 || negligible(offDiagonal[l])) return l;
        if (negligible(w[l - 1])) {
            cancel(l, k);
            return l;
        }
    }
}

// Clears the element above w[l] when w[l - 1] is negligible.
template <class Real> void Decomposition<Real>::cancel(int l, int k) {
    // With c = 0 the first turn clears offDiagonal[l] and takes it whole as f. From f = 3 and w[l]
    // = 4 follow w[l] = 5, c = 0.8 and s = -0.6; the next element keeps 0.8 of itself and passes
    // on -0.6 of it, until the rest is negligible or the block ends.
    Real c = 0, s = 1;
    for (int i = l; i <= k; ++i) {
        const Real f = s * offDiagonal[i];
        offDiagonal[i] *= c;
        if (negligible(f)) return;
        const Real g = w[i];
        w[i] = pythag(f, g);
        c = g / w[i];
        s = -f / w[i];
        left.add(l - 1, i, c, s);
    }
}

template <class Real> void Decomposition<Real>::qrStep(int l, int k) {
    // h, y and x become divisors. findSplit would have ended the block sooner had one of them been
    // negligible, so it has to run before each step.
    Real x = w[l], y = w[k - 1], z = w[k];
    Real g = offDiagonal[k - 1], h = offDiagonal[k];
    // The shift comes from the last two rows of the block and speeds up the convergence of w[k].
    // It enters only through the first rotation; the matrix itself is never shifted.
    Real f = ((y - z) * (y + z) + (g - h) * (g + h)) / (2 * h * y);
    g = pythag(f, Real(1));
    f = ((x - z) * (x + z) + h * (y / (f + withSign(g, f)) - h)) / x;
    Real c = 1, s = 1;
    // The rotation from the right leaves an element h below the diagonal. The one from the left
    // removes it but puts another beyond the upper diagonal, which the next turn takes up, until
    // it leaves the block at k.
    for (int j = l; j < k; ++j) {
        const int i = j + 1;
        g = offDiagonal[i];
        y = w[i];
        h = s * g;
        g *= c;
        z = pythag(f, h);
        offDiagonal[j] = z;
        c = f / z;
        s = h / z;
        right.add(j, i, c, s);
        f = x * c + g * s;
        g = g * c - x * s;
        h = y * s;
        y *= c;
        z = pythag(f, h);
        w[j] = z;
        // When f and h are both 0 any rotation leaves them so, and the c and s from the right can
        // stand.
        if (z != 0) {
            c = f / z;
            s = h / z;
        }
        left.add(j, i, c, s);
        f = c * g + s * y;
        x = c * y - s * g;
    }
    // The first turn stored its z here, but above the block there must be nothing.
    offDiagonal[l] = 0;
    offDiagonal[k] = f;
    w[k] = x;
}

template <class Real> bool Decomposition<Real>::diagonalise() {
    constexpr int maximumPasses = 100;
    for (int k = n; k >= 1 && !context.stopAsked(); --k) {
        int l = findSplit(k);
        for (int pass = 1; l != k; ++pass) {
            // Gives up after 99 steps for one value. Rotations still gathered are then not
            // applied, so a and v are unfinished.
            if (pass == maximumPasses) return false;
            qrStep(l, k);
            l = findSplit(k);
        }
    }
    // The iteration reads only w and offDiagonal, which is why the matrices could wait until now.
    // The signs below need the finished v.
    left.apply();
    right.apply();
    for (int k = 1; k <= n; ++k) {
        if (w[k] >= 0) continue;
        // Turning the column of v along with the value leaves the product of the three parts
        // unchanged.
        w[k] = -w[k];
        for (int j = 1; j <= n; ++j) v[j][k] = -v[j][k];
    }
    return true;
}

template <class Real> std::optional<int> scaleOrFail(Matrix<Real> &a, Context &context) {
    const std::optional<int> exponent = scaleToOne(a);
    if (!exponent) context.fail("SVD did not converge");
    return exponent;
}

enum class Left { Wanted, Dropped };

template <class Real>
bool decompose(Matrix<Real> &a, Vector<Real> &w, Matrix<Real> &v, Left left, Context &context) {
    const int n = a.columns();
    w = Vector<Real>(n);
    v = Matrix<Real>(n, n);
    if (a.empty()) return true;
    // Brings the elements to the range that the comparisons with tinySquare expect.
    const std::optional<int> exponent = scaleOrFail(a, context);
    if (!exponent) return false;

    Decomposition<Real> decomposition(a, w, v, context);
    decomposition.bidiagonalise();
    // Has to come before the next line, as accumulateLeft clears the reflections from the right
    // and dropLeft discards them with a.
    decomposition.accumulateRight();
    left == Left::Wanted ? decomposition.accumulateLeft() : decomposition.dropLeft();
    const bool converged = decomposition.diagonalise();
    for (Real &x : w) x = std::ldexp(x, *exponent);
    if (!converged) context.fail("SVD did not converge");
    // diagonalise also returns true when it was stopped, so the stop is checked separately.
    return converged && !context.stopAsked();
}

// For fewer rows than columns: with a = L Q, the triangle has the same U.
bool decomposeWide(TarrayDD &a, TarrayD &w, TarrayDD &v, Context &context) {
    const std::optional<int> exponent = scaleOrFail(a, context);
    if (!exponent) return false;
    const TriangularForm form(std::move(a), context);
    TarrayDD inner = transposed(form.triangle());
    // inner is L transposed, so its V is the U of the wide matrix. It goes straight into a, whose
    // former elements now belong to form.
    if (!svdcmp(inner, w, a, context)) return false;
    for (double &x : w) x = std::ldexp(x, *exponent);
    // inner now holds the other factor. Multiplied by Q it regains the full number of columns; v
    // gets one column for each row of the input.
    v = transposed(form.timesQ(transposed(inner), context));
    return !context.stopAsked();
}

} // namespace

template <class Real> Real pythag(Real a, Real b) {
    const Real p = std::abs(a), q = std::abs(b);
    // Dividing by the larger one keeps the squares in range: 3e200 and 4e200 give 4e200 times 1.25
    // = 5e200, although their squares overflow. The test for 0 below avoids 0 / 0.
    if (p > q) return p * std::sqrt(1 + (q / p) * (q / p));
    return q == 0 ? 0 : q * std::sqrt(1 + (p / q) * (p / q));
}

template <class Real> bool svdcmp(Matrix<Real> &a, Vector<Real> &w, Matrix<Real> &v, Context &context) {
    return decompose(a, w, v, Left::Wanted, context);
}

bool svdthin(TarrayDD &a, TarrayD &w, TarrayDD &v, Context &context) {
    return a.rows() >= a.columns() ? svdcmp(a, w, v, context) : decomposeWide(a, w, v, context);
}

bool svdright(const TarrayDD &a, TarrayD &w, TarrayDD &v, Context &context) {
    if (a.empty() || a.rows() < 1.5 * a.columns()) {
        TarrayDD work = a;
        return a.rows() < a.columns() ? decomposeWide(work, w, v, context)
                                      : decompose(work, w, v, Left::Dropped, context);
    }
    TarrayDD columns = transposed(a);
    const std::optional<int> exponent = scaleOrFail(columns, context);
    if (!exponent) return false;
    // A matrix of 300 rows and 100 columns leaves only a triangle of 100 by 100 to decompose.
    TarrayDD triangle = transposed(TriangularForm(std::move(columns), context).triangle()); // has the same V
    const bool done = decompose(triangle, w, v, Left::Dropped, context);
    for (double &x : w) x = std::ldexp(x, *exponent);
    return done;
}

void svdsort(TarrayDD &u, TarrayDD &v, TarrayD &w) {
    const int n = w.size();
    TarrayI order = numbersUpTo(n);
    int step = 1;
    while (step <= n) step = 3 * step + 1;
    // Shell's method, largest value first. For 10 values step has grown to 13, and the passes use
    // 4 and 1. order records the moves, so that each matrix is rearranged just once.
    while (step > 1) {
        step /= 3;
        for (int i = step + 1; i <= n; ++i) {
            const double value = w[i];
            const int column = order[i];
            int j = i;
            for (; j > step && w[j - step] < value; j -= step) {
                w[j] = w[j - step];
                order[j] = order[j - step];
            }
            w[j] = value;
            order[j] = column;
        }
    }
    orderColumns(u, order);
    orderColumns(v, order);

    TarrayI negative(n);
    const auto countNegative = [&](const TarrayDD &a) {
        for (int i = 1; i <= a.rows(); ++i)
            for (int j = 1; j <= n; ++j) negative[j] += a[i][j] < 0;
    };
    const auto turn = [&](TarrayDD &a, int limit) {
        for (int i = 1; i <= a.rows(); ++i)
            for (int j = 1; j <= n; ++j)
                if (negative[j] > limit) a[i][j] = -a[i][j];
    };
    // Both matrices are counted before either is turned, so that column j of u and of v change
    // sign together and their product stays the same.
    countNegative(u);
    countNegative(v);
    // With 3 and 2 rows half is 2, so a column pair turns when at least 3 of its 5 elements are
    // negative.
    const int half = (u.rows() + v.rows()) / 2;
    turn(u, half);
    turn(v, half);
}

template <class Real>
Vector<Real> svbksb(const Matrix<Real> &u, const Vector<Real> &w, const Matrix<Real> &v,
                    std::type_identity_t<View<const Real>> b) {
    const std::size_t n = static_cast<std::size_t>(w.size());
    Vector<Real> scaled(w.size()), x(v.rows());
    for (int i = 1; i <= u.rows(); ++i) addScaled(scaled.begin(), b[i], u[i].begin(), n);
    // A value of exactly 0 drops its direction from the solution instead of dividing by it. Values
    // that are merely small count in full, so a caller who wants them ignored must set them to 0
    // first.
    for (int j = 1; j <= w.size(); ++j) scaled[j] = w[j] != 0 ? scaled[j] / w[j] : 0;
    for (int j = 1; j <= v.rows(); ++j) x[j] = dot(v[j].begin(), scaled.begin(), n);
    return x;
}

bool pinverse(TarrayDD a, TarrayDD &ainv, int &rank, Context &context) {
    const int n = a.rows();
    TarrayD w;
    TarrayDD v;
    ainv = {};
    if (!svdcmp(a, w, v, context)) return false;

    constexpr double relativeCutoff = 1e-12;
    // Relative to the largest value: with 5 as the largest, those up to 5e-12 are dropped. If all
    // are 0, none exceeds the cutoff, and the rank and the pseudoinverse are 0.
    const double cutoff = relativeCutoff * *std::max_element(w.begin(), w.end());
    rank = 0;
    for (int j = 1; j <= n; ++j) {
        const bool kept = w[j] > cutoff;
        rank += kept;
        for (int i = 1; i <= n; ++i) v[i][j] = kept ? v[i][j] / w[j] : 0;
    }
    ainv = TarrayDD(n, n);
    // The columns of v are already divided by w, so the product with U transposed is a product of
    // rows of v and rows of a.
    for (int i = 1; i <= n; ++i)
        for (int j = 1; j <= n; ++j)
            ainv[i][j] = dot(v[i].begin(), a[j].begin(), static_cast<std::size_t>(n));
    return true;
}

// The templates are defined in this source, so others can link only with the types instantiated
// here.
template double pythag(double, double);
template long double pythag(long double, long double);
template bool svdcmp(TarrayDD &, TarrayD &, TarrayDD &, Context &);
template bool svdcmp(TarrayEE &, TarrayE &, TarrayEE &, Context &);
template TarrayD svbksb(const TarrayDD &, const TarrayD &, const TarrayDD &, Values);
template TarrayE svbksb(const TarrayEE &, const TarrayE &, const TarrayEE &, View<const long double>);

} // namespace num
