// Groups that are tables of the same objects: the n-th row of one belongs to the n-th rows of the others.
#pragma once

#include "numerics/arrays.h"

namespace multivariate {

// False when the rows without a group may be an object of each table, but not the same.
bool arePartners(const num::TarrayI &groupnums, int groups);

// Shows the refusal when the selected groups aren't.
bool checkpartners();

} // namespace multivariate
