// Householder reflections of the rows of a matrix, and the triangular form that they lead to (Golub and Van
// Loan 2013, section 5.2). Large work is spread over the processors, with the same result on any number.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <span>

namespace num {

// x := x - u (u.x) / h, for the `length` elements of x from number `first` on. Nothing happens when h is 0.
struct Reflection {
    const double *u;
    int first, length;
    double h;
};

// Applies them in their order to the rows from `firstRow` on.
void reflectRows(TarrayDD &a, int firstRow, std::span<const Reflection> reflections, const Context &context);

// a = L Q, for a matrix scaled to 1 that has no more rows than columns: L is a lower triangle and the rows of
// Q are orthonormal.
class TriangularForm {
public:
    TriangularForm(TarrayDD a, const Context &context);
    TriangularForm(const TriangularForm &) = delete;

    TarrayDD triangle() const;
    TarrayDD timesQ(const TarrayDD &b, const Context &context) const;

private:
    TarrayDD a; // L below the diagonal, the vectors of the reflections from it on
    TarrayD diagonal;
    std::vector<Reflection> reflections;
};

} // namespace num
