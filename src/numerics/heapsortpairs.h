// The heapsort behind sort2, for callers whose comparison leaves equal keys in another order.
#pragma once

#include "numerics/arrays.h"

#include <functional>
#include <utility>

namespace num {

// Sorts x in place and moves the elements of y along with it, so y needs at least as many
// elements. The first half of the work builds a heap with the last key in order on top; the second
// takes the top off again and again. Equal keys may change their order.
template <class T, class Before = std::less<>>
void heapsortPairs(MutableValues x, View<T> y, Before before = {}) {
    int remaining = x.size();
    int l = remaining / 2 + 1;
    while (remaining > 1) {
        double key;
        T companion;
        if (l > 1) {
            --l;
            key = x[l];
            companion = y[l];
        } else {
            // The top goes to its final place at the end, and the element that was there is sifted
            // down from position 1.
            key = std::exchange(x[remaining], x[1]);
            companion = std::exchange(y[remaining], y[1]);
            --remaining;
        }
        int hole = l;
        for (int child = 2 * l; child <= remaining; child *= 2) {
            if (child < remaining && before(x[child], x[child + 1])) ++child;
            if (!before(key, x[child])) break;
            x[hole] = x[child];
            y[hole] = y[child];
            hole = child;
        }
        x[hole] = key;
        y[hole] = companion;
    }
}

} // namespace num
