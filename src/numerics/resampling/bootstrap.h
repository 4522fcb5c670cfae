// 95% confidence intervals from the bootstrap replicates of a statistic, given in ascending order.
#pragma once

#include "numerics/arrays.h"
#include "numerics/interval.h"

namespace num {

Interval percentileInterval(Values replicates);
Interval simpleInterval(double statistic, Values replicates); // the percentiles mirrored at the statistic

// Bias-corrected and accelerated. The acceleration comes from the jackknife: the statistic of the sample
// without its first, second, ... value.
Interval bcaInterval(double statistic, Values replicates, double acceleration);
double bcavalue(Values jackknife);

} // namespace num
