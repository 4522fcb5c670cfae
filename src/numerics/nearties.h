// Ties among computed values: 0.3 - 0.2 and 0.2 - 0.1 differ by rounding, which must not decide their order.
#pragma once

#include "numerics/arrays.h"

#include <cmath>

namespace num {

inline constexpr double tieTolerance = 1e-12; // of a value, or of the median when that is larger

// Gives finite values that differ by no more than rounding the lowest of them.
inline void equateNearTies(MutableValues ascending) {
    if (ascending.size() == 0) return;
    const double median = std::abs(ascending[ascending.size() / 2 + 1]);
    for (int i = 2; i <= ascending.size(); ++i)
        if (ascending[i] - ascending[i - 1] <= tieTolerance * std::max(std::abs(ascending[i - 1]), median))
            ascending[i] = ascending[i - 1];
}

} // namespace num
