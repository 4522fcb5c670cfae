// The quasi-Newton search of Broyden, Fletcher, Goldfarb and Shanno (1970) for a local minimum of a smooth
// function of several variables.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <functional>

namespace timeseries {

struct LocalMinimum {
    num::TarrayD point;
    double value = 0;
};

// Searches from `start` until steps gain nothing any more, or the context asks to stop. The function may be
// infinite where it is undefined.
LocalMinimum quasiNewtonMinimum(const std::function<double(num::Values)> &function, num::TarrayD start,
                                const num::Context &context);

} // namespace timeseries
