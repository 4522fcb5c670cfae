#include "morphometrics/landmarks/shapespace.h"

#include "numerics/components/componentanalysis.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

#include <cmath>

namespace morphometrics {

// Fitted shapes lie on a sphere. Towards their mean they differ only by its curvature, which tells how much
// they scatter, not how they differ.
static void leaveOutCurvature(num::TarrayDD &centred, const num::TarrayD &mean) {
    const double size = std::sqrt(num::dot(mean, mean));
    num::TarrayD towardsMean;
    double farthest = 0; // squared, across that direction
    for (int i = 1; i <= centred.rows(); ++i) {
        towardsMean.push_back(num::dot(centred[i], mean) / size);
        farthest = std::max(farthest, num::dot(centred[i], centred[i]) - towardsMean[i] * towardsMean[i]);
    }
    // On a sphere they lie up to farthest / size apart there, with sizes that were fitted, too.
    const auto [least, greatest] = num::rangeOf(towardsMean);
    if (!(greatest - least < 1.5 * farthest / size)) return; // sizes differ, too
    for (int i = 1; i <= centred.rows(); ++i) num::addScaled(centred[i], -towardsMean[i] / size, mean);
}

num::TarrayDD shapeSpaceScores(const num::TarrayDD &coordinates, num::Context &context) {
    double largest = 0;
    for (int i = 1; i <= coordinates.rows(); ++i)
        for (const double x : coordinates[i]) largest = std::max(largest, std::abs(x));

    num::TarrayDD centred = coordinates;
    num::centre(centred);
    leaveOutCurvature(centred, num::columnMeans(coordinates));
    const num::Components found = num::findComponents(centred, context);
    const auto kept =
        std::ranges::count_if(found.d, [=](double d) { return std::sqrt(d) >= 1e-6 * largest; });
    if (kept == 0) return {coordinates.rows(), 0};
    return num::product(centred, num::columnsFrom(found.V, 1, static_cast<int>(kept)));
}

} // namespace morphometrics
