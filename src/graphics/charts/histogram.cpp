#include "graphics/charts/histogram.h"

#include "graphics/charts/flipped.h"
#include "numerics/rounding.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// The interquartile range by plain ranks.
double quartileRange(num::Values data) {
    num::TarrayD sorted(data);
    num::heapsort(sorted);
    const int n = data.size();
    return sorted[static_cast<int>(0.75 * n + 1)] - sorted[static_cast<int>(0.25 * n + 1)];
}

// 201 points from lo to hi, closed along the base line.
template <class Height>
void addcurve(const FlippedGraph &graph, Argb color, double lo, double hi, const Height &height) {
    constexpr std::size_t points = 201;
    std::vector<double> x(points), y(points);
    for (std::size_t j = 0; j < points; ++j) {
        x[j] = lo + static_cast<double>(j) * (hi - lo) / (points - 1);
        y[j] = height(x[j]);
    }
    y.front() = y.back() = 0;
    graph.polygon(2, color, std::move(x), std::move(y));
}

} // namespace

int histbins(num::Values data) {
    // A far outlier asks for more classes than anyone can see, or the memory can hold.
    constexpr int most = 10000;
    const double spread = std::min(num::stdev(data), quartileRange(data) / 1.349);
    const double width = 3.49 * spread / std::cbrt(data.size());
    if (width == 0) return 2;
    const auto [min, max] = std::minmax_element(data.begin(), data.end());
    return std::clamp(num::roundToInt((*max - *min) / width), 2, most);
}

double kernelbandwidth(num::Values data) {
    const double sd = num::stdev(data);
    const double q = quartileRange(data) / 1.34;
    return 0.9 * (sd < q || q == 0 ? sd : q) * std::pow(data.size(), -0.2);
}

double addhistogram(grcontext &g, num::Values data, double &start, double &finish,
                    const HistogramOptions &options) {
    if (data.size() < 1 || options.bins < 1) return 0;
    if (num::isMissing(start)) start = *std::min_element(data.begin(), data.end());
    if (num::isMissing(finish)) finish = *std::max_element(data.begin(), data.end());
    if (start >= finish) return 0;

    const int bins = options.bins;
    const double range = finish - start;
    constexpr double rounding = 1e-7; // of a bin: values on its lower edge belong to it
    std::vector<int> counts(static_cast<std::size_t>(bins));
    int counted = 0;
    for (const double value : data) {
        if (!(value >= start && value <= finish)) continue;
        const int k = std::min(num::toInt((value - start) / range * bins + rounding), bins - 1);
        ++counts[static_cast<std::size_t>(k)];
        ++counted;
    }

    constexpr Argb palette[] = {0xFF0000FF, 0xFFFF0000, 0xFF008000, 0xFFFFFF00, 0xFF800080, 0xFF00FF00};
    const Argb curveColor = palette[options.colindex % 6];
    const Argb color = options.color ? options.color : curveColor;
    const FlippedGraph graph(g, options.flip);
    const double width = range / bins;
    for (int k = 0; k < bins; ++k)
        graph.rect(1, color, start + k * width, 0, start + (k + 1) * width,
                   counts[static_cast<std::size_t>(k)], true);

    const double lo = start - 0.2 * range;
    const double hi = finish + 0.2 * range;
    const int n = data.size();
    if (const double variance = num::variance(data); options.normal && variance != 0) {
        const double mean = num::mean(data);
        addcurve(graph, curveColor, lo, hi, [&](double x) {
            return n * width * std::exp(-(x - mean) * (x - mean) / (2 * variance))
                 / std::sqrt(2 * std::numbers::pi * variance);
        });
    }
    if (const double h = options.kernel ? kernelbandwidth(data) : 0; h != 0)
        addcurve(graph, curveColor, lo - 3 * h, hi + 3 * h, [&](double x) {
            double sum = 0;
            for (const double value : data) sum += std::exp(-0.5 * ((x - value) / h) * ((x - value) / h));
            return width * sum / (std::sqrt(2 * std::numbers::pi) * h);
        });
    return counted * width;
}
