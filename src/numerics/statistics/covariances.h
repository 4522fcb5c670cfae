// Covariances of columns with gaps. Each column is centred on the mean of all its own known values, whereas
// R's "pairwise.complete.obs" centres each pair of columns anew.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Each element is from the rows where both columns are known, divided by their number less 1; it is missing
// when there are fewer than two.
TarrayDD pairwiseCovariances(TarrayDD a);

} // namespace num
