// Moving windows, exponential smoothing and the polynomials of Savitzky and Golay (1964) for an evenly spaced
// series. Missing values stay missing; at gaps and ends the weights that remain are divided by their sum.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace timeseries {

enum class SimpleSmoother { Average, Gaussian, Median, Exponential, SavitzkyGolay2, SavitzkyGolay4 };

struct SimpleSmoothing {
    SimpleSmoother smoother = SimpleSmoother::Average;
    int points = 3;
    double alpha = 0.5; // the share that exponential smoothing keeps of its last value
};

num::TarrayD smoothSeries(num::Values x, const SimpleSmoothing &options, num::Context &context);

} // namespace timeseries
