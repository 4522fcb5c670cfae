// Principal coordinates (Gower 1966): the eigenvectors of the double-centred matrix of -d^c / 2. Negative
// eigenvalues are kept, without a correction.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace ordination {

struct PrincipalCoordinates {
    num::TarrayD d;  // all eigenvalues, descending; those of rounding noise are 0
    num::TarrayDD v; // the unit vectors of the first that are positive; none when all distances are 0
};

// Of a pair whose two distances differ, as in a user's matrix, the mean counts.
PrincipalCoordinates principalCoordinates(num::TarrayDD distances, int exponent, int mostAxes,
                                          num::Context &context);

// Whether all positive eigenvalues are equal, as those of Mahalanobis distances: any other axes would do as
// well.
bool areAxesArbitrary(const num::TarrayD &eigenvalues);

} // namespace ordination
