// Superimposed landmarks vary in fewer directions than they have coordinates; a test must count only those.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace morphometrics {

// The scores on the principal components whose standard deviation is at least 1e-6 of the largest coordinate:
// the sheet keeps seven digits. The curvature of shape space isn't one of them.
num::TarrayDD shapeSpaceScores(const num::TarrayDD &coordinates, num::Context &context);

} // namespace morphometrics
