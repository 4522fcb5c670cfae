// What several plot windows do with columns of values.
#pragma once

#include "numerics/arrays.h"

namespace plots {

// Decimal logarithms; 0 for values without one, and the window says so.
void takelogarithms(num::MutableValues y);

// Each value becomes the mean of itself and its two neighbours; it stands in for one that is missing.
void average3(num::MutableValues y);

// How bubbles show z, whatever its unit. In the middle of the slider, which goes from 0 to 100, the largest
// radius is `share` of the horizontal axis: the more bubbles, the less.
struct Bubbles {
    num::TarrayI rows; // without a missing x or z; those with the largest z first, so that none is hidden
    double share, scale;
    num::TarrayD radii; // of all rows, in lengths of the axis
};
Bubbles bubblesOf(num::Values x, num::Values z, bool subtractMinimum, double slider);

} // namespace plots
