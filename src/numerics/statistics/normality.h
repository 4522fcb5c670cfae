// Tests of normal distribution. Statistics that are undefined, as all values are equal, stay missing.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
#include "numerics/resampling/random.h"

namespace num {

// pmc: p from nmc simulated normal samples; 1 without any.
struct JarqueBera {
    double jb = missing;
    double p = missing;
    double pmc = missing;
};
JarqueBera jarquebera(Values x, int nmc, Random &random, Context &context);

struct AndersonDarling {
    double a2 = missing; // the statistic A squared
    double p = missing;
    double pmc = missing;
};
// Sorts x. A single simulated sample is none.
AndersonDarling andersondarling(MutableValues x, int nmc, Random &random, Context &context);

struct ShapiroWilk {
    double w = 1;
    double pw = 1; // the p of W
};
// Algorithm AS R94. Fewer than three or equal values give W = 1, p = 1.
ShapiroWilk swilk(Values sorted);

} // namespace num
