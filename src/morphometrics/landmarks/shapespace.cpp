#include "morphometrics/landmarks/shapespace.h"

#include "numerics/components/componentanalysis.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"

#include <cmath>

namespace morphometrics {

using num::TarrayD;
using num::TarrayDD;

static TarrayDD scoresOf(const TarrayDD &centred, double leastDeviation, num::Context &context) {
    const num::Components found = num::findComponents(centred, context);
    const auto kept =
        std::ranges::count_if(found.d, [=](double d) { return std::sqrt(d) >= leastDeviation; });
    if (kept == 0) return {centred.rows(), 0};
    return num::product(centred, num::columnsFrom(found.V, 1, static_cast<int>(kept)));
}

// Without the last columns that vary less than this, but at least so many.
static TarrayDD leading(const TarrayDD &scores, int atLeast, double leastDeviation) {
    int kept = scores.columns();
    while (kept > atLeast && num::stdev(scores.column(kept)) < leastDeviation) --kept;
    return num::columnsFrom(scores, 1, kept);
}

// Fitted shapes lie on a sphere, whose curvature tells how much they scatter, not how they differ. There, and
// not where sizes differ too, |x|^2 is a linear function of x, whose gradient points to the centre.
static bool leaveOutCurvature(TarrayDD &scores) {
    const int n = scores.rows(), m = scores.columns();
    if (m < 2 || n < m + 3) return false; // too few to tell
    TarrayD squares, gradient;
    for (int i = 1; i <= n; ++i) squares.push_back(num::dot(scores[i], scores[i]));
    const double spread = num::mean(squares);
    squares = num::less(squares, spread);
    TarrayD rest = squares;
    for (int j = 1; j <= m; ++j) {
        const TarrayD x = scores.column(j); // they are uncorrelated
        gradient.push_back(num::dot(x, squares) / num::dot(x, x));
        num::addScaled(rest, -gradient[j], x);
    }
    // Fits leave up to 1e-6 of the variance, or 1e-5 with a specimen digitised wrongly. Sizes that differ by
    // 0.2% leave more than 1e-4.
    if (num::dot(rest, rest) / (n - m - 2) >= 3e-5 * num::dot(squares, squares) / n) return false;
    // Cells of only 0 and 1 lie on a sphere, too, but all around its centre.
    if (num::dot(gradient, gradient) < 4 * spread) return false;
    for (int i = 1; i <= n; ++i)
        num::addScaled(scores[i], -num::dot(scores[i], gradient) / num::dot(gradient, gradient), gradient);
    return true;
}

TarrayDD shapeSpaceScores(const TarrayDD &coordinates, int dimensions, num::Context &context) {
    double largest = 0;
    for (int i = 1; i <= coordinates.rows(); ++i)
        for (const double x : coordinates[i]) largest = std::max(largest, std::abs(x));

    TarrayDD centred = coordinates;
    num::centre(centred);
    const TarrayDD all = scoresOf(centred, 1e-6 * largest, context);
    const int ofShape = std::max(0, coordinates.columns() - (dimensions == 2 ? 4 : 7));
    // The higher limit leaves out what rounding adds, but also the curvature where shapes hardly differ.
    for (const double least : {1e-4 * largest, 1e-6 * largest}) {
        TarrayDD scores = leading(all, 0, least);
        if (leaveOutCurvature(scores))
            return leading(scoresOf(scores, least, context), ofShape, 5e-3 * largest); // fits turn closer
    }
    return all;
}

} // namespace morphometrics
