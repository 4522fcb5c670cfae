#include "numerics/geometry/fittedshapes.h"

#include "numerics/vectors.h"

#include <cmath>

namespace num {

static bool vary(Values sizes) {
    const auto [least, greatest] = rangeOf(sizes);
    return greatest - least > 0.02 * std::abs(greatest); // a fit leaves less
}

// A full Procrustes fit gives each shape the size at which it is closest to the mean: these are then equal.
static TarrayD relativeToMean(Values sizes, const TarrayDD &unitShapes) {
    TarrayD sum(unitShapes.columns()), relative;
    for (int i = 1; i <= sizes.size(); ++i) addScaled(sum, sizes[i], unitShapes[i]);
    for (int i = 1; i <= sizes.size(); ++i) relative.push_back(dot(unitShapes[i], sum) / sizes[i]);
    return relative;
}

bool areFittedSizes(Values sizes, const TarrayDD &unitShapes) {
    return !vary(sizes) || !vary(relativeToMean(sizes, unitShapes));
}

} // namespace num
