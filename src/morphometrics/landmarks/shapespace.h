// Superimposed landmarks vary in fewer directions than they have coordinates; a test must count only those.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace morphometrics {

// The scores on the principal components whose standard deviation is at least 1e-6 of the largest coordinate:
// the sheet keeps seven digits. Of fitted shapes, without the curvature of shape space and what the fit and
// rounding leave of place, turn and size.
num::TarrayDD shapeSpaceScores(const num::TarrayDD &coordinates, int dimensions, num::Context &context);

} // namespace morphometrics
