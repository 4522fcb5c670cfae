// Sorting, order statistics and ranks. NaN sorts after all numbers.
#pragma once

#include "numerics/arrays.h"

namespace num {

void heapsort(MutableValues x);

// Sorts x and applies every move to y as well. Always the same heapsort: the order in which it
// leaves equal keys shows in results.
void sort2(MutableValues x, MutableValues y);
void sort2(MutableValues x, View<int> y);

// The k-th smallest of x, which is reordered.
double select(int k, MutableValues x);

// Replaces ascending values by their ranks, equal ones by their mean rank. Returns the tie term,
// the sum of t^3 - t over the runs of t equal values.
double crank(MutableValues w);

struct Ranks {
    TarrayD rank; // of each value, at its place
    double ties = 0;
};
Ranks ranks(Values x);

} // namespace num
