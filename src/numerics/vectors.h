// Small steps on vectors, so that formulas can be written with them. Where there are two, they are equally
// long. A missing value is a number like any other here, except to allEqual.
#pragma once

#include "numerics/arrays.h"
#include "numerics/interval.h"
#include "numerics/linearalgebra/kernels.h"

namespace num {

inline double dot(Values x, Values y) { return dot(x.begin(), y.begin(), std::size_t(x.size())); }
inline void addScaled(MutableValues y, double factor, Values x) { // y += factor * x
    addScaled(y.begin(), factor, x.begin(), std::size_t(x.size()));
}

bool allEqual(Values x); // whether no two known values differ
bool allFinite(Values x);
Interval rangeOf(Values x); // of at least one value
Interval rangeOf(const TarrayDD &a);

template <class Function> TarrayD mapped(Values x, Function function) {
    TarrayD result(x.size());
    std::transform(x.begin(), x.end(), result.begin(), function);
    return result;
}
TarrayD less(Values x, double subtracted);
TarrayD differences(Values x); // from each value to the next

TarrayI numbersUpTo(int count); // 1, 2, ...
TarrayD evenSteps(double first, int count, double step = 1);
TarrayD evenlySpaced(Interval range, int count); // both ends included, so at least two

Values allValues(const TarrayDD &a); // row by row
MutableValues allValues(TarrayDD &a);

} // namespace num
