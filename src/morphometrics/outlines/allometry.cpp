#include "morphometrics/outlines/allometry.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"

#include <cmath>

namespace morphometrics {

using num::TarrayDD;

namespace {

bool isNegligible(const TarrayDD &deviations) {
    const num::Values all(deviations.data(), deviations.rows() * deviations.columns());
    return std::ranges::all_of(all, [](double x) { return std::abs(x) <= 1e-9; });
}

// A unit vector, as one column; empty when there is none.
TarrayDD regressionDirection(const TarrayDD &shapes, const TarrayDD &logSizes) {
    if (isNegligible(shapes) || isNegligible(logSizes)) return {};
    TarrayDD direction = num::crossProducts(shapes, logSizes);
    const double length = std::sqrt(num::crossProducts(direction)[1][1]);
    if (length == 0) return {};
    num::scaleColumns(direction, {1 / length});
    return direction;
}

TarrayDD without(const TarrayDD &direction, TarrayDD shapes) {
    const TarrayDD along = num::product(shapes, direction);
    for (int i = 1; i <= shapes.rows(); ++i)
        for (int j = 1; j <= shapes.columns(); ++j) shapes[i][j] -= along[i][1] * direction[j][1];
    return shapes;
}

double varianceAlong(const TarrayDD &direction, const TarrayDD &centred) {
    return num::crossProducts(num::product(centred, direction))[1][1] / (centred.rows() - 1);
}

// The direction takes the place of the last residual component, which it has left without variance.
num::Components joined(const TarrayDD &direction, double variance, num::Components residual) {
    const auto putFirst = [](num::MutableValues values, double first) {
        std::shift_right(values.begin(), values.end(), 1);
        values[1] = first;
    };
    putFirst(residual.d, variance);
    for (int j = 1; j <= direction.rows(); ++j) putFirst(residual.V[j], direction[j][1]);
    return residual;
}

} // namespace

num::ComponentAnalysis commonAllometry(const TarrayDD &shapes, num::Values sizes,
                                       num::View<const int> groupnums, int ngroups, num::Context &context) {
    TarrayDD logSizes(sizes.size(), 1);
    for (int i = 1; i <= sizes.size(); ++i) logSizes[i][1] = std::log(sizes[i]);
    const TarrayDD within = num::centredWithinGroups(shapes, groupnums, ngroups);
    const TarrayDD cac = regressionDirection(within, num::centredWithinGroups(logSizes, groupnums, ngroups));
    if (cac.empty()) {
        context.fail("No variation of shape with size");
        return {};
    }
    TarrayDD residuals = without(cac, within);
    if (isNegligible(residuals)) {
        context.fail("Total variance is zero");
        return {};
    }
    num::Components residual = num::findComponents(residuals, context);
    if (residual.d.empty()) return {};

    num::ComponentAnalysis result;
    static_cast<num::Components &>(result) = joined(cac, varianceAlong(cac, within), std::move(residual));
    result.meanshape = num::columnMeans(shapes);
    TarrayDD efacenter = shapes;
    num::centre(efacenter);
    result.scores = num::componentScores(efacenter, num::roundingErrors(shapes), result);
    return result;
}

} // namespace morphometrics
