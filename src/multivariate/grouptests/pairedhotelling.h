// Hotelling's (1931) T² of paired differences, and for up to 16 pairs the exact p over all changes of their
// signs.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <optional>

namespace multivariate {

struct PairedHotelling {
    double t2 = 0, f = 0;
    int df1 = 0, df2 = 0;
    double p = 1;
    std::optional<double> exactP;
};

// Row k of one table belongs to row k of the other. They are complete, with more rows than columns.
PairedHotelling pairedHotelling(const num::TarrayDD &first, const num::TarrayDD &second,
                                num::Context &context);

} // namespace multivariate
