// Cholesky's factor L of a symmetric positive definite matrix, A = L L'.
#pragma once

#include "numerics/arrays.h"

namespace num {

// Replaces the lower triangle by the factor. False when the matrix is not positive definite.
bool cholesky(TarrayDD &a);

// Solves L x = b, b being replaced by x.
void forwardSubstitute(const TarrayDD &factor, MutableValues b);

} // namespace num
