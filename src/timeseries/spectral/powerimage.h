// The values behind the colours of a plot of time against frequency, scale or distance.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace timeseries {

struct PowerImage {
    num::TarrayDD cells; // row 1 at the top
    double lowest = 0, highest = 0;
};

// Of more columns than a graph can draw, the two images below keep only those that it would draw.
PowerImage linearImage(const num::TarrayDD &values, num::Context &context);

struct Log2Scale {
    double depth;          // values further below the largest are raised
    bool relative = false; // the largest becomes 0
    bool upwards = true;   // row 1 of the powers stands at the bottom
};
PowerImage log2Image(const num::TarrayDD &power, const Log2Scale &scale, num::Context &context);

} // namespace timeseries
