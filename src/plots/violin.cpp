/*
 * Turns the values into one closed, symmetric polygon: kernel curves are summed at heights between
 * the lowest and the highest value, and the density there becomes the half width.
 */
#include "plots/violin.h"

#include "graphics/charts/histogram.h"

#include <algorithm>

namespace plots {

void addviolin(grcontext &g, num::Values x, double position) {
    constexpr int segments = 199;
    const double h = kernelbandwidth(x);
    if (h == 0) return;
    const auto [lo, hi] = std::minmax_element(x.begin(), x.end());
    const std::vector<num::NormalCurve> curves = kernels(x, h);
    const num::TarrayD heights = num::curvepoints(*lo, *hi, segments, curves);
    const num::TarrayD density = num::sumofcurves(heights, curves);

    // The outline goes up the right side and down the left one.
    const double scale = 0.4 / *std::max_element(density.begin(), density.end());
    std::vector<double> y(heights.begin(), heights.end()), u;
    // The densest height reaches 0.4 to either side, so a shape at position 2 spans 1.6 to 2.4.
    for (const double d : density) u.push_back(position + scale * d);
    for (int i = heights.size(); i >= 1; --i) {
        u.push_back(position - scale * density[i]);
        y.push_back(heights[i]);
    }
    addpolygon(g, Layer::Over, blue, std::move(u), std::move(y));
}

} // namespace plots
