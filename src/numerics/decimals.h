// The digits with which numbers were written.
#pragma once

#include "numerics/arrays.h"

#include <cmath>

namespace num {

// How many steps of their last decimal make 1: 100 for 0.25 and 3.5. At most a million.
inline double stepsIn1(Values x) {
    constexpr double most = 1e6;
    const auto isWhole = [](double value) { return std::abs(value - std::nearbyint(value)) < 1e-6; };
    double steps = 1;
    while (steps < most && !std::ranges::all_of(x, [&](double value) {
               return isMissing(value) || isWhole(value * steps);
           }))
        steps *= 10;
    return steps;
}

} // namespace num
