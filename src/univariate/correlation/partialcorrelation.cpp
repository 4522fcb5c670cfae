#include "univariate/correlation/partialcorrelation.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/parallel.h"
#include "numerics/statistics/centring.h"
#include "numerics/vectors.h"

namespace univariate {

namespace {

using num::TarrayDD;

constexpr double vanishing = 1e-12; // share of a column's variance

// Empty when a column is constant.
TarrayDD correlationMatrix(TarrayDD data) {
    num::centre(data);
    TarrayDD r = num::product(num::transposed(data), data);
    num::TarrayD lengths;
    for (int i = 1; i <= r.rows(); ++i) {
        if (r[i][i] == 0) return {};
        lengths.push_back(std::sqrt(r[i][i]));
    }
    for (int i = 1; i <= r.rows(); ++i)
        for (int j = 1; j <= r.rows(); ++j) r[i][j] /= lengths[i] * lengths[j];
    return r;
}

// Regresses the other columns out of the correlation matrix, one after the other.
double parscorr(TarrayDD r, int x, int y) {
    const int n = r.rows();
    for (int given = 1; given <= n; ++given) {
        if (given == x || given == y) continue;
        if (r[given][given] < vanishing) return NAN;
        for (int i = 1; i <= n; ++i)
            if (i > given || i == x || i == y) num::addScaled(r[i], -r[i][given] / r[given][given], r[given]);
    }
    return std::min(r[x][x], r[y][y]) < vanishing ? NAN : r[x][y] / std::sqrt(r[x][x] * r[y][y]);
}

bool invert(TarrayDD &r) {
    num::Context quiet;
    if (!num::Gauss(r, quiet)) return false;
    for (int i = 1; i <= r.rows(); ++i)
        if (!(r[i][i] > 0 && r[i][i] * vanishing < 1)) return false;
    return true;
}

} // namespace

TarrayDD partialCorrelations(TarrayDD data, num::Context &context) {
    const int n = data.columns();
    const TarrayDD r = data.rows() > n ? correlationMatrix(std::move(data)) : TarrayDD();
    TarrayDD inverse = r, partial(n, n);
    const bool regular = !r.empty() && invert(inverse);
    const auto ofPair = [&](int i, int j) -> double {
        if (r.empty()) return NAN;
        return regular ? -inverse[i][j] / std::sqrt(inverse[i][i] * inverse[j][j]) : parscorr(r, i, j);
    };
    num::inParallel(n, context, [&](int i) {
        for (int j = 1; j < i; ++j) partial[i][j] = partial[j][i] = std::clamp(ofPair(i, j), -1.0, 1.0);
    });
    return partial;
}

} // namespace univariate
