// Matrix products and systems of linear equations.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace num {

TarrayDD transposed(const TarrayDD &a);
TarrayDD product(const TarrayDD &a, const TarrayDD &b);

// Gauss-Jordan elimination: replaces a by its inverse and b by the solutions X of a X = b. A numerically
// singular matrix fails.
bool Gauss(TarrayDD &a, TarrayDD &b, Context &context);
bool Gauss(TarrayDD &a, Context &context); // only the inverse

// Replaces a by its LU decomposition; indx[j] is the row exchanged with row j, d the parity (+1 or -1) of
// the exchanges. False when a row is all zero.
bool ludcmp(TarrayDD &a, TarrayI &indx, double &d);

// Back substitution: replaces b by the solution, with what ludcmp made.
void lubksb(const TarrayDD &a, const TarrayI &indx, MutableValues b);

// The determinant, by ludcmp; 0 when a row is all zero.
double determinant(TarrayDD a);

} // namespace num
