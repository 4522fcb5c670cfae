// Student's t test of one sample, and Crawford and Howell's (1998) test of a single case. Both are two-sided.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace univariate {

struct OneSampleT {
    double mean = 0;
    double halfWidth = 0; // of its 95% interval
    double t = 0, p = 1;
};
// Nothing when the values differ by no more than the rounding error.
std::optional<OneSampleT> testMean(num::Values x, double given, double roundingError = 0);

struct SingleCaseTest {
    double mean = 0;
    double z = 0, pz = 1; // as if the sample were the population
    double t = 0, pt = 1;
};
std::optional<SingleCaseTest> testSingleCase(num::Values x, double single); // nothing without variance

} // namespace univariate
