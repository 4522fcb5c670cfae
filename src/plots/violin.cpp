#include "plots/violin.h"

#include "graphics/charts/flipped.h"
#include "graphics/charts/histogram.h"

#include <algorithm>
#include <cmath>

void addviolin(grcontext &g, num::Values x, double position, bool flip) {
    constexpr int heights = 200;
    const double h = kernelbandwidth(x);
    if (h == 0) return;
    const auto [lo, hi] = std::minmax_element(x.begin(), x.end());

    std::vector<double> y, density;
    for (int i = 0; i < heights; ++i) {
        y.push_back(*lo + i * (*hi - *lo) / (heights - 1));
        double sum = 0;
        for (const double value : x) sum += std::exp(-0.5 * std::pow((y.back() - value) / h, 2));
        density.push_back(sum);
    }

    // Up the right side and down the left one.
    const double scale = 0.4 / *std::max_element(density.begin(), density.end());
    std::vector<double> u;
    for (const double d : density) u.push_back(position + scale * d);
    for (int i = heights - 1; i >= 0; --i) {
        u.push_back(position - scale * density[i]);
        y.push_back(y[i]);
    }
    FlippedGraph(g, flip).polygon(2, blue, std::move(u), std::move(y));
}
