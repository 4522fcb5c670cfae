// Moran's I of values at points, by classes of distance, with its one-sided 5% critical value under
// randomization after Legendre and Legendre (1998). Class k is centred on k - 1 times the width of a class.
#pragma once

#include "numerics/context.h"
#include "spatial/pointpattern.h"

namespace spatial {

struct LagClass {
    double pairs = 0; // without any, the others are 0 too
    double distance = 0;
    double I = 0, bincrit = 0; // Moran's I and its critical value; NaN when all values are equal
};

struct MoranCorrelogram {
    double largestDistance = 0;
    std::vector<LagClass> classes;
    double histogramStart = 0;
    num::TarrayD histogram; // of all distances, up to the largest, in as many bins as there are classes
};

MoranCorrelogram moranCorrelogram(const PointPattern &points, num::Values z, int numbins,
                                  num::Context &context);

} // namespace spatial
