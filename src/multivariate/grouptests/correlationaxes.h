// The directions in which a table varies, whatever the units of its columns.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <optional>

namespace multivariate {

// An eigenvalue of a correlation matrix below this is taken as 0.
inline constexpr double leastEigenvalue = 1e-10;

// Centres the columns and gives them the variance 1. Those that differ by no more than their rounding errors
// become 0. Returns the standard deviations that they had.
num::TarrayD standardizeColumns(num::TarrayDD &data, const num::TarrayD &roundingErrors);

struct CorrelationAxes {
    num::TarrayDD vectors;  // a column for each eigenvalue that is not 0, the largest first
    num::TarrayDD scores;   // of the rows on those axes, scaled to the variance 1
    num::TarrayD variances; // which they had before, those eigenvalues
};
std::optional<CorrelationAxes> correlationAxes(const num::TarrayDD &standardized, num::Context &context);

} // namespace multivariate
