/*
 * Turns distances into coordinates: they are raised to a power, double-centred and split into
 * eigenvalues and unit eigenvectors. Callers scale the vectors themselves if they want to. A
 * second function tells from the eigenvalues whether the axes have any preferred direction.
 */
#include "ordination/pcoa.h"

#include "numerics/linearalgebra/eigen.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "ordination/axes.h"

namespace ordination {

namespace {

void transform(num::TarrayDD &a, int exponent) {
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= i; ++j) {
            // Each pair is visited once and written to both cells, which makes the matrix
            // symmetric. A distance of 3 with exponent 2 becomes -4.5.
            const double distance = (a[i][j] + a[j][i]) / 2;
            double value = -0.5;
            for (int power = 1; power <= exponent; ++power) value *= distance;
            a[i][j] = a[j][i] = value;
        }
    // The matrix is symmetric here, so the column means serve for the rows too. They must be taken
    // before any cell is centred.
    const num::TarrayD means = num::columnMeans(a);
    const double grandMean = num::mean(means);
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.rows(); ++j) a[i][j] += grandMean - (means[i] + means[j]);
}

} // namespace

PrincipalCoordinates principalCoordinates(num::TarrayDD distances, int exponent, int mostAxes,
                                          num::Context &context) {
    mostAxes = std::min(mostAxes, distances.rows());
    transform(distances, exponent);
    PrincipalCoordinates result;
    if (!num::eigenleading(std::move(distances), mostAxes, result.d, result.v, context)) return {};
    clearRoundingNoise(result.d);
    // Noise has been set to 0 just before, so that no axis made of rounding errors counts as
    // positive.
    result.v = num::columnsFrom(result.v, 1, std::min(mostAxes, countPositive(result.d)));
    num::scaleColumns(result.v, signsOfLargest(result.v));
    return result;
}

bool areAxesArbitrary(const num::TarrayD &eigenvalues) {
    constexpr double rounding = 1e-6;
    if (eigenvalues.size() < 2 || eigenvalues[2] < (1 - rounding) * eigenvalues[1]) return false;
    // Eigenvalues 5, 5, 5, 0 give true; 5, 5, 3, 0 give false, as 3 lies between noise and the
    // largest. Negative ones are ignored.
    return std::ranges::none_of(eigenvalues, [most = eigenvalues[1]](double value) {
        return value > rounding * most && value < (1 - rounding) * most;
    });
}

} // namespace ordination
