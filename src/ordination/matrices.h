// Small steps on vectors and matrices, as values, so that formulas can be written with them.
#pragma once

#include "numerics/arrays.h"

namespace ordination {

num::TarrayD squareRoots(num::TarrayD values); // 0 for a negative one
num::TarrayD reciprocals(num::TarrayD values); // 0 for 0

// The matrix with each column, or each row, multiplied by its factor.
num::TarrayDD scaledColumns(num::TarrayDD a, const num::TarrayD &factors);
num::TarrayDD scaledRows(num::TarrayDD a, const num::TarrayD &factors);

num::TarrayDD stacked(const num::TarrayDD &upper, const num::TarrayDD &lower);

} // namespace ordination
