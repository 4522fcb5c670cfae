// Tukey's comparison of two among several means, in Kramer's (1956) form for unequal sizes.
#pragma once

#include "numerics/context.h"
#include "univariate/anova/squares.h"

namespace univariate {

struct SizedMean {
    double mean = 0;
    int n = 0;
};

struct TukeyComparison {
    double q = NAN, p = NAN;
};

// The p after Copenhaver and Holland (1988), for the range of that many means; it needs two degrees of
// freedom. Without any error only equal means can be compared.
TukeyComparison compareMeans(SizedMean a, SizedMean b, int means, const VarianceSource &error,
                             double roundingError = 0);

// The comparisons of all pairs, in both triangles.
struct TukeyTable {
    num::TarrayDD q, p;
};
TukeyTable compareAllMeans(const num::Vector<SizedMean> &means, const VarianceSource &error,
                           num::Context &context, double roundingError = 0);

// The p of each Q after Lund and Lund (1983).
num::TarrayDD lundProbabilities(const num::TarrayDD &q, int df, num::Context &context);

} // namespace univariate
