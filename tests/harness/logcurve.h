// Fitted lines and curves as they stand on logarithmic axes.
#pragma once

#include "graphics/functioncurves.h"

#include <algorithm>
#include <cmath>

// The height there of the first one, or of the given one, at x.
inline double heightOnLogAxes(const grcontext &g, double x, int number = 1) {
    for (const grobject &item : g.grobjects) {
        if (!isfunction(item) || --number > 0) continue;
        const grobject curve = onlogaxes(item);
        const std::vector<double> &xs = curve.detail().pointlistx, &ys = curve.detail().pointlisty;
        const auto next = static_cast<std::size_t>(std::ranges::upper_bound(xs, x) - xs.begin());
        if (next == 0 || next >= xs.size() || xs[next - 1] <= 0) return NAN;
        return std::lerp(ys[next - 1], ys[next],
                         std::log(x / xs[next - 1]) / std::log(xs[next] / xs[next - 1]));
    }
    return NAN;
}
