#include "morphometrics/landmarks/shapespace.h"

#include "numerics/components/componentanalysis.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/subarrays.h"

#include <cmath>

namespace morphometrics {

num::TarrayDD shapeSpaceScores(const num::TarrayDD &coordinates, num::Context &context) {
    double largest = 0;
    for (int i = 1; i <= coordinates.rows(); ++i)
        for (const double x : coordinates[i]) largest = std::max(largest, std::abs(x));

    num::TarrayDD centred = coordinates;
    num::centre(centred);
    const num::Components found = num::findComponents(centred, context);
    const auto kept =
        std::ranges::count_if(found.d, [=](double d) { return std::sqrt(d) >= 1e-6 * largest; });
    if (kept == 0) return {coordinates.rows(), 0};
    return num::product(centred, num::columnsFrom(found.V, 1, static_cast<int>(kept)));
}

} // namespace morphometrics
