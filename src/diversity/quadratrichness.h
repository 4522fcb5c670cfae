// The number of taxa, seen or not, from their presence in quadrats (Colwell and Coddington 1994). Chao 2 has
// its bias-corrected form whatever the number of duplicates; the first jackknife's variance is Heltshe and
// Forrester's (1983).
#pragma once

#include "diversity/abundances.h"
#include "numerics/task.h"

#include <array>

namespace diversity {

enum Estimator { Chao2, Jackknife1, Jackknife2, BootstrapRichness, EstimatorCount };
using RichnessEstimates = std::array<double, EstimatorCount>;

struct QuadratRichness {
    int observed = 0;
    RichnessEstimates estimate{}, deviation{};               // NaN where there is none
    RichnessEstimates replicateMean{}, replicateDeviation{}; // of quadrats drawn with replacement
};
QuadratRichness estimateRichness(const Samples &quadrats, num::Task &task);

} // namespace diversity
