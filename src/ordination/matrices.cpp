/*
 * Apart from stacked, the functions change and return the copy they get by value, so calls can be
 * nested while the caller's matrix stays as it was.
 */
#include "ordination/matrices.h"

#include "numerics/statistics/centring.h"

#include <cmath>

namespace ordination {

using num::TarrayD;
using num::TarrayDD;

TarrayD squareRoots(TarrayD values) {
    for (double &value : values) value = value > 0 ? std::sqrt(value) : 0;
    return values;
}

TarrayD reciprocals(TarrayD values) {
    // Keeping 0 at 0 makes a scaling blank a direction without spread instead of filling it with
    // infinities.
    for (double &value : values) value = value != 0 ? 1 / value : 0;
    return values;
}

TarrayDD scaledColumns(TarrayDD a, const TarrayD &factors) {
    num::scaleColumns(a, factors);
    return a;
}

TarrayDD scaledRows(TarrayDD a, const TarrayD &factors) {
    for (int i = 1; i <= a.rows(); ++i)
        for (double &value : a[i]) value *= factors[i];
    return a;
}

TarrayDD stacked(const TarrayDD &upper, const TarrayDD &lower) {
    TarrayDD result(upper.rows() + lower.rows(), upper.columns());
    // Both parts need equally many columns. With 3 upper rows, row 5 is row 2 of lower.
    for (int i = 1; i <= result.rows(); ++i)
        std::ranges::copy(i <= upper.rows() ? upper[i] : lower[i - upper.rows()], result[i].begin());
    return result;
}

} // namespace ordination
