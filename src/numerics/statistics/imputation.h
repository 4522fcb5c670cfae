// Values in place of missing ones.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace num {

// Puts into each missing cell what the two largest components of the data lead to expect there, repeatedly
// until that no longer changes. Every column has a known value. `standardised`: the columns count alike,
// whatever their variance.
bool iterate_missing(TarrayDD &a, bool standardised, Context &context);

} // namespace num
