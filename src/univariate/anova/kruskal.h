// Kruskal and Wallis's (1952) test of several samples, and two-sided comparisons of their pairs: Dunn's
// (1964) on the ranks among all samples, Mann and Whitney's on those within the pair. NaN where all values
// are equal.
#pragma once

#include "numerics/statistics/pairwisetests.h"
#include "univariate/anova/oneway.h"

namespace univariate {

struct KruskalWallis {
    double h = 0, corrected = NAN, p = NAN; // corrected for ties
    num::PairwiseTests dunn, mannWhitney;   // with z and U
};

KruskalWallis kruskal(const SampleValues &samples, num::Context &context); // none of them is empty

} // namespace univariate
