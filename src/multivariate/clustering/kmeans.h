// K-means clustering by Lloyd's iteration, from rows drawn at random as the first centres.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/resampling/random.h"

namespace multivariate {

// The cluster of each row, from 1. The data are complete. A cluster that becomes empty keeps its centre.
num::TarrayI kmeansClusters(const num::TarrayDD &data, int nc, num::ClockRandom &random,
                            num::Context &context);

} // namespace multivariate
