// The Mann-Kendall test for a monotonic trend, as Gilbert (1987) gives it: up to ten values one-sided from
// the exact distribution, rounded as in his table; else two-sided with a continuity correction.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace timeseries {

struct MannKendall {
    std::int64_t S = 0;
    double Z = num::missing; // from |S|; for more than ten values
    double p = 1;
};

MannKendall mannKendall(num::Values x, num::Context &context);

} // namespace timeseries
