// The polyserial correlation of a continuous and an ordinal variable by the two-step method of Olsson,
// Drasgow and Dorans (1982), with the likelihood-ratio test of no correlation.
#pragma once

#include "numerics/arrays.h"

#include <optional>

namespace univariate {

struct Polyserial {
    double rho = 0, p = 1;
};

// Nothing when a variable is constant, the codes are not whole numbers or span more than 101 categories, or
// the search does not converge.
std::optional<Polyserial> polyser(num::Values x, num::Values codes);

} // namespace univariate
