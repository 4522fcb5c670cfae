// One-way analysis of covariance (Sokal and Rohlf 1995): the means of y in several groups, adjusted for x
// along a common slope, and the test of that slope against one for each group.
#pragma once

#include "numerics/context.h"
#include "univariate/anova/squares.h"

namespace univariate {

struct AncovaPoints {
    num::TarrayD x, y; // all known
};

struct AncovaGroup {
    double meanx = 0, meany = 0, adjustedMean = 0;
    double slope = 0; // of the line through this group alone
};

struct Ancova {
    VarianceSource means, error;
    VarianceSource slopes; // tested against what is left of the error
    num::Vector<AncovaGroup> groups;
};

// Fails when the x of a group are all equal, or the points lie on parallel lines.
Ancova analyseCovariance(const num::Vector<AncovaPoints> &groups, num::Context &context);

} // namespace univariate
