// Confidence intervals on the ends of a stratigraphic range.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace stratigraphy {

// For H fossil horizons spread at random (Strauss & Sadler 1989): how far, as a fraction of the observed
// range, the interval of confidence C reaches beyond one end, or beyond both at once.
double oneEndExtension(int H, double C);
double bothEndsExtension(int H, double C);

// Without that assumption (Marshall 1994): a 95% interval on the C-quantile of the gaps between the horizons.
struct GapBound {
    int rank; // among the gaps, from the smallest
    double size;
};
struct GapInterval {
    std::optional<GapBound> lower, upper; // none: too few gaps to tell
};
GapInterval gapInterval(num::TarrayD levels, double C);

} // namespace stratigraphy
