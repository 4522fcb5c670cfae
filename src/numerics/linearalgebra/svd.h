// Singular value decomposition, and what is solved with it.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <type_traits>

namespace num {

// sqrt(a^2 + b^2) without overflow
template <class Real> Real pythag(Real a, Real b);

// a = U diag(w) V': a (m x n) becomes U, w gets n values (not sorted, none negative), v is n x n.
// Real is double, or long double for extended precision.
template <class Real> bool svdcmp(Matrix<Real> &a, Vector<Real> &w, Matrix<Real> &v, Context &context);

// The same with only min(m, n) values and columns of U and V: for many more columns than rows.
bool svdthin(TarrayDD &a, TarrayD &w, TarrayDD &v, Context &context);

// The same without U, which saves most of the time.
bool svdright(const TarrayDD &a, TarrayD &w, TarrayDD &v, Context &context);

// Orders the values descending with their columns of u and v, and turns each pair of columns in which
// most elements are negative.
void svdsort(TarrayDD &u, TarrayDD &v, TarrayD &w);

// Back substitution: the least-squares solution x of U diag(w) V' x = b; values of exactly 0 are left out.
template <class Real>
Vector<Real> svbksb(const Matrix<Real> &u, const Vector<Real> &w, const Matrix<Real> &v,
                    std::type_identity_t<View<const Real>> b);

// The Moore-Penrose pseudo-inverse of a square matrix; rank gets the number of singular values kept.
bool pinverse(TarrayDD a, TarrayDD &ainv, int &rank, Context &context);

} // namespace num
