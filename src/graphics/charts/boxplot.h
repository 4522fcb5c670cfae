// Box plots.
#pragma once

#include "graphics/graphmodel.h"

struct BoxplotOptions {
    int method = 1; // quartiles: 1 interpolated, else the value of the nearest rank
    double x = 1;
    double width = 1;
    bool notches = false;
    bool outliers = false;
};

// The box plot of at least one known value; sorts the data.
void addboxplot(grcontext &g, num::MutableValues data, const BoxplotOptions &options);
