// Copies of some rows or columns.
#pragma once

#include "numerics/arrays.h"

namespace num {

TarrayDD columnsFrom(const TarrayDD &a, int first, int count);

// Only these columns or rows, in the order in which they are listed.
TarrayDD columnsInOrder(const TarrayDD &a, const TarrayI &columns);
TarrayDD rowsInOrder(const TarrayDD &a, const TarrayI &rows);
TarrayD rowsInOrder(Values column, const TarrayI &rows);
TarrayI rowsInOrder(View<const int> column, const TarrayI &rows);

// A square matrix from which rows were left out, without their columns; as it is when it has none for them.
TarrayDD columnsOfRows(const TarrayDD &matrix, const TarrayI &rows);

TarrayI completeRows(const TarrayDD &a); // those without a missing value

} // namespace num
