// The polynomial through a few points, by Neville's algorithm.
#pragma once

#include <array>

namespace timeseries {

struct NevilleValue {
    double y;
    double change; // that the last point brought: an estimate of the error
};

// The polynomial through the first n points, whose abscissae differ, at x.
template <std::size_t size>
NevilleValue neville(const std::array<double, size> &xa, std::array<double, size> ya, int n, double x) {
    double before = ya[n - 1];
    for (int degree = 1; degree < n; ++degree) {
        before = ya[1];
        for (int i = 0; i + degree < n; ++i)
            ya[i] += (ya[i + 1] - ya[i]) * (x - xa[i]) / (xa[i + degree] - xa[i]);
    }
    return {ya[0], ya[0] - before};
}

} // namespace timeseries
