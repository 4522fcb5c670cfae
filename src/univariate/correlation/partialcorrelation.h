// The linear correlation of each pair of columns given all the others (Whittaker 1990): that of their
// residuals from a regression on those.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace univariate {

// No value is missing. NaN where the regression is singular or leaves nothing.
num::TarrayDD partialCorrelations(num::TarrayDD data, num::Context &context);

} // namespace univariate
