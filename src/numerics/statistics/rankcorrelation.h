// Spearman's and Kendall's rank correlation.
#pragma once

#include "numerics/sorting.h"

namespace num {

struct Spearman {
    double d = 0; // sum of squared rank differences, with its normal deviate and p
    double zd = 0;
    double probd = 1;
    double rs = 0; // the coefficient, with the p of its t test
    double probrs = 1;
};
// Finds no correlation (rs 0, p 1) when all values of x or of y are equal.
Spearman spear(Values x, Values y);
Spearman spear(const Ranks &x, const Ranks &y);

// Two-tailed p of rs over all n! orders; for n up to 9.
double spearexact(Values x, Values y);

struct Kendall {
    double tau = missing; // tau-b; stays missing when all values of x or of y are equal
    double z = 0;         // from the variance of the score corrected for ties, without continuity correction
    double prob = 1;      // two-sided, from z
    std::int64_t score = 0; // concordant less discordant pairs
};
// Kendall's tau of paired values, in the time of a sort.
Kendall kendl1(Values x, Values y);

} // namespace num
