#pragma once

#include "numerics/resampling/bootstrap.h"

namespace univariate {

// An observed proportion of n items against a hypothetical one.
struct ProportionTest {
    double z = 0, p = 0;
    num::Interval normal, exact; // 95%
};

// 0 <= observed <= 1, 0 < hypothetical < 1, n >= 2.
ProportionTest testProportion(double observed, int n, double hypothetical);

num::Interval exactProportionInterval(double k, double n); // of k among n, after Clopper and Pearson (1934)

} // namespace univariate
