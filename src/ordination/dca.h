// Detrended correspondence analysis (Hill and Gauch 1980): reciprocal averaging, detrended by segments and
// rescaled four times; rare species are not down-weighted. The eigenvalues are those of the iteration.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace ordination {

struct DetrendedCorrespondence {
    num::TarrayD eigenvalues; // of four axes
    // The scores on three axes, in whole hundredths of a standard deviation; missing without a positive
    // value.
    num::TarrayDD samples, species;
};

struct DetrendOptions {
    bool detrending = true; // else plain reciprocal averaging
    int segments = 26;      // taken as 10 at least and 46 at most
};

// Only positive cells count. An axis that can't be found gives a notice; it and the later ones are 0.
DetrendedCorrespondence analyseDetrended(const num::TarrayDD &table, const DetrendOptions &options,
                                         num::Context &context);

} // namespace ordination
