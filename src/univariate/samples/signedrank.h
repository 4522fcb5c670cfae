// Wilcoxon's (1945) signed-rank test, two-sided. Differences of zero are left out, equal ones share their
// mean rank, and z is corrected for ties but not for continuity.
#pragma once

#include "numerics/arrays.h"
#include "numerics/task.h"

#include <cmath>

namespace univariate {

struct SignedRankTest {
    int n = 0, positive = 0; // differences
    double w = 0;            // the larger of the two rank sums
    double z = NAN, p = NAN;
    num::TarrayI doubledRanks; // which are whole numbers
};

// Tests the differences x - y. Those whose sizes are within the rounding error of the data are equal.
SignedRankTest testSignedRanks(num::Values x, num::Values y);

double exactSignedRankp(const SignedRankTest &test); // over all signs
double simulatedSignedRankp(const SignedRankTest &test, int repetitions, num::Task &task);

num::TarrayD pairedDifferences(num::Values x, num::Values y);

} // namespace univariate
