// Pearson's product-moment correlation, and its two-sided t test with n - 2 degrees of freedom.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Taken over the pairs in which neither value is missing; within -1..1, and NaN when x or y is constant
// there.
double pearsonr(Values x, Values y);

struct Pearson {
    int n = 0;
    double r = 0;
    double t = 0; // infinite for r = -1 and 1
    double p = 1; // 0 then; NaN without r, or for fewer than 3 pairs
};
Pearson pearson(Values x, Values y);
Pearson testCorrelation(double r, int n);

} // namespace num
