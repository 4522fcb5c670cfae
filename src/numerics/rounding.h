// The only way from a computed number to an int: out of range gives the nearest int, NaN gives 0.
#pragma once

#include <cmath>
#include <limits>

namespace num {

inline int toInt(double x) { // truncates
    if (std::isnan(x)) return 0;
    if (x >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
    if (x <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
    return static_cast<int>(x);
}

inline int roundToInt(double x) { return toInt(std::nearbyint(x)); } // halves to even

} // namespace num
