// SIMPER (Clarke 1993): what each column adds to the mean dissimilarity between rows of different groups.
// Bray-Curtis is in percent; the Euclidean and chord distances are squared.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace multivariate {

enum class SimperMeasure { BrayCurtis, Euclidean, Cosine, Chord };

struct Simper {
    double total = 0;
    num::TarrayI columns;       // by falling contribution
    num::TarrayD contributions; // in that order
    num::TarrayDD means;        // a row for each group, also those not compared
};

// Taken over the pairs of rows from any two of the groups given. The data are complete.
Simper simperContributions(const num::TarrayDD &data, const num::TarrayI &groupnums,
                           const num::TarrayI &groups, SimperMeasure measure, num::Context &context);

} // namespace multivariate
