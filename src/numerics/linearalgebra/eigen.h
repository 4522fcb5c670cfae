// Eigenvalues and eigenvectors of symmetric matrices. Column k of the vectors belongs to value k.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace num {

// Cyclic Jacobi rotations; the values are not sorted. A matrix whose elements are all equal is refused, and
// d and v stay as they are. Without convergence they hold the last state.
bool jacobi(const TarrayDD &a, TarrayD &d, TarrayDD &v, Context &context);

// jacobi without that refusal.
bool jacobiRotations(TarrayDD a, TarrayD &d, TarrayDD &v, Context &context);

// Householder reduction and QL iteration, much faster for large matrices; the values are not sorted. Signs
// and order of the vectors differ from jacobi's.
bool eigensym(TarrayDD a, TarrayD &d, TarrayDD &vecs, Context &context);

// All values, descending, with the vectors of only the first `count`, which may be 0: faster still.
bool eigenleading(TarrayDD a, int count, TarrayD &d, TarrayDD &vecs, Context &context);

// Sorts the values descending with the columns of v; of equal values the last comes first.
void eigsrt(TarrayD &d, TarrayDD &v);
// The same selection sort of three arrays: the columns of both u and v follow the values.
void selsort3(TarrayD &d, TarrayDD &u, TarrayDD &v);

} // namespace num
