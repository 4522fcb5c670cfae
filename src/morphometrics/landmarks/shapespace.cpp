#include "morphometrics/landmarks/shapespace.h"

#include "morphometrics/landmarks/superimposed.h"
#include "numerics/components/componentanalysis.h"
#include "numerics/decimals.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

#include <cmath>

namespace morphometrics {

num::TarrayDD shapeSpaceScores(int dimensions, const num::TarrayDD &coordinates, num::Context &context) {
    double least = 0;
    for (int i = 1; i <= coordinates.rows(); ++i)
        for (const double x : coordinates[i]) least = std::max(least, 1e-6 * std::abs(x));

    num::TarrayDD centred = coordinates;
    num::centre(centred);
    if (areFitted(coordinates, dimensions)) {
        // They lie on a sphere. Its curvature tells how much they scatter, not how they differ.
        const num::TarrayD mean = num::columnMeans(coordinates);
        for (int i = 1; i <= centred.rows(); ++i)
            num::addScaled(centred[i], -num::dot(centred[i], mean) / num::dot(mean, mean), mean);
        least = std::max(least, 0.5 / num::stepsIn1(num::allValues(coordinates)));
    }
    const num::Components found = num::findComponents(centred, context);
    const auto kept = std::ranges::count_if(found.d, [=](double d) { return std::sqrt(d) >= least; });
    if (kept == 0) return {coordinates.rows(), 0};
    return num::product(centred, num::columnsFrom(found.V, 1, static_cast<int>(kept)));
}

} // namespace morphometrics
