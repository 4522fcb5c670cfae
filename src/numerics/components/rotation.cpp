#include "numerics/components/rotation.h"

#include "numerics/linearalgebra/eigen.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <optional>
#include <vector>

namespace num {

namespace {

// The eigenvectors of the covariances, as columns, the longest axis first.
TarrayDD principalAxes(const std::vector<Values> &coordinates) {
    const int n = static_cast<int>(coordinates.size());
    TarrayDD covariances(n, n), v;
    for (int i = 1; i <= n; ++i)
        for (int j = 1; j <= n; ++j) covariances[i][j] = covariance(coordinates[i - 1], coordinates[j - 1]);
    TarrayD d;
    Context context;
    jacobiRotations(covariances, d, v, context);
    eigsrt(d, v);
    for (int k = 1; k <= n; ++k)
        for (int i = 1; i <= n && d[k] < 0; ++i) v[i][k] = -v[i][k];
    return v;
}

struct Turn {
    long double cosine, sine;
};

constexpr long double halfRoot = 0.70710678L;

// Kaiser's rotation of factors j and k; none when they are close enough to the optimum.
std::optional<Turn> varimaxTurn(const TarrayEE &A, int j, int k) {
    constexpr long double closeEnough = 0.06993L;
    double SA = 0, SB = 0, SC = 0, SD = 0;
    for (int i = 1; i <= A.rows(); ++i) {
        const long double u = A[i][j] * A[i][j] - A[i][k] * A[i][k];
        const long double t = 2 * A[i][j] * A[i][k];
        SA += u;
        SB += t;
        SC += u * u - t * t;
        SD += 2 * u * t;
    }
    const long double nvars = A.rows();
    const long double numerator = SD - 2.0L * SA * SB / nvars;
    const long double denominator = SC - (1.0L * SA * SA - 1.0L * SB * SB) / nvars;
    const long double p = std::abs(numerator), q = std::abs(denominator);
    if (!(p + q > 0)) return {};

    long double cos4 = halfRoot, sin4 = halfRoot;
    if (p < q) {
        const long double r = p / q;
        if (r < closeEnough) {
            if (denominator >= 0) return {};
            return Turn{halfRoot, halfRoot};
        }
        cos4 = 1 / std::sqrt(1 + r * r);
        sin4 = r * cos4;
    } else if (p > q) {
        const long double r = q / p;
        sin4 = r < closeEnough ? 1 : 1 / std::sqrt(1 + r * r);
        cos4 = r < closeEnough ? 0 : r * sin4;
    }
    const long double cos2 = std::sqrt((1 + cos4) / 2);
    const long double cosine = std::sqrt((1 + cos2) / 2);
    const long double sine = sin4 / (4 * cosine * cos2);
    Turn turn{cosine, sine};
    if (denominator < 0) turn = {halfRoot * (cosine + sine), halfRoot * (cosine - sine)};
    if (numerator < 0) turn.sine = -turn.sine;
    return turn;
}

void rotate(TarrayEE &a, int j, int k, Turn turn) {
    for (int i = 1; i <= a.rows(); ++i) {
        const long double x = a[i][j], y = a[i][k];
        a[i][j] = x * turn.cosine + y * turn.sine;
        a[i][k] = y * turn.cosine - x * turn.sine;
    }
}

} // namespace

void principalaxes2d(MutableValues x, MutableValues y) {
    const TarrayDD v = principalAxes({x, y});
    const double angle = std::atan2(v[2][1], v[1][1]);
    const double c = std::cos(angle), s = std::sin(angle);
    for (int i = 1; i <= x.size(); ++i) {
        const double oldX = x[i], oldY = y[i];
        x[i] = oldX * c + oldY * s;
        y[i] = oldY * c - oldX * s;
    }
}

void principalaxes3d(MutableValues x, MutableValues y, MutableValues z) {
    const TarrayDD v = principalAxes({x, y, z});
    for (int i = 1; i <= x.size(); ++i) {
        const double point[] = {x[i], y[i], z[i]};
        const auto coordinate = [&](int k) {
            return point[0] * v[1][k] + point[1] * v[2][k] + point[2] * v[3][k];
        };
        x[i] = coordinate(1);
        y[i] = coordinate(2);
        z[i] = coordinate(3);
    }
}

Varimax varimax(int nfactors, TarrayEE &A) {
    constexpr int maximumSweeps = 1000;
    const int nvars = A.rows();
    Varimax result{TarrayEE(nfactors, nfactors), TarrayE(nvars)};
    auto &[T, h] = result;
    for (int j = 1; j <= nfactors; ++j) T[j][j] = 1;
    for (int i = 1; i <= nvars; ++i) {
        const View<long double> row = A[i].head(nfactors);
        for (long double x : row) h[i] += x * x;
        if (h[i] == 0) continue;
        for (long double &x : row) x /= std::sqrt(h[i]);
    }

    bool turned = true;
    for (int sweep = 1; turned && sweep <= maximumSweeps; ++sweep) {
        turned = false;
        for (int j = 1; j < nfactors; ++j)
            for (int k = j + 1; k <= nfactors; ++k)
                if (const std::optional<Turn> turn = varimaxTurn(A, j, k)) {
                    rotate(A, j, k, *turn);
                    rotate(T, j, k, *turn);
                    turned = true;
                }
    }
    for (int i = 1; i <= nvars; ++i)
        for (long double &x : A[i].head(nfactors)) x *= std::sqrt(h[i]);
    return result;
}

} // namespace num
