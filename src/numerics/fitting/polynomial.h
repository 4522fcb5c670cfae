#pragma once

#include <initializer_list>
#include <iterator>

namespace num {

// The constant term comes first.
inline double poly(double x, std::initializer_list<double> c) {
    double result = 0;
    for (auto term = std::rbegin(c); term != std::rend(c); ++term) result = result * x + *term;
    return result;
}

} // namespace num
