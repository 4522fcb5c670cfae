// Superimposed landmarks vary in fewer directions than they have coordinates; a test must count only those.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace morphometrics {

// Without the direction of the mean shape, the scores on the principal components whose standard deviation is
// at least 1e-6 of the largest coordinate: the sheet keeps seven digits.
num::TarrayDD shapeSpaceScores(const num::TarrayDD &coordinates, num::Context &context);

} // namespace morphometrics
