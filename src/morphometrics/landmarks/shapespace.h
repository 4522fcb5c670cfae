// Superimposed landmarks vary in fewer directions than they have coordinates; a test must count only those.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace morphometrics {

// The scores on the principal components whose standard deviation is at least 1e-6 of the largest coordinate:
// the sheet keeps seven digits. Fitted shapes have none towards their mean, nor one that is only rounding.
num::TarrayDD shapeSpaceScores(int dimensions, const num::TarrayDD &coordinates, num::Context &context);

} // namespace morphometrics
