// Measurements of one quantity, each with its standard deviation, combined with the weights 1 / variance.
#pragma once

#include "numerics/arrays.h"

namespace univariate {

struct WeightedMean {
    double mean = 0, standardError = 0;
    double scatterP = 1; // that such deviations alone scatter the values so much
};
WeightedMean combineErrors(num::Values values, num::Values deviations);

} // namespace univariate
