#pragma once

#include <complex>
#include <span>
#include <utility>

namespace spatial {

// The sum of c[k - 1] sin kx over k = 1, 2, ... by Clenshaw's recurrence; x is real or complex.
template <class Number> Number clenshawSin(std::span<const double> c, Number x) {
    const Number twiceCos = 2.0 * std::cos(x);
    Number next = 0, afterNext = 0;
    for (auto term = c.rbegin(); term != c.rend(); ++term)
        afterNext = std::exchange(next, *term + twiceCos * next - afterNext);
    return next * std::sin(x);
}

} // namespace spatial
