#include "graphics/charts/rose.h"

#include "graphics/charts/histogram.h"
#include "numerics/rounding.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

void addkernel(grcontext &g, num::Values angles, double area, bool equalarea) {
    constexpr double radian = std::numbers::pi / 180;
    constexpr std::size_t points = 50;
    const double h = kernelbandwidth(angles) / 1.5;
    if (h == 0) return; // all directions are equal
    std::vector<double> x(points), y(points);
    for (std::size_t j = 0; j < points; ++j) {
        const double t = static_cast<double>(j) * 2 * std::numbers::pi / (points - 1);
        double sum = 0;
        for (const double angle : angles) {
            const double distance = std::acos(std::clamp(std::cos(t - angle * radian), -1.0, 1.0)) / radian;
            sum += std::exp(-0.5 * (distance / h) * (distance / h));
        }
        double r = area * sum / (std::sqrt(2 * std::numbers::pi) * angles.size() * h);
        if (equalarea) r = std::sqrt(r);
        x[j] = r * std::cos(t);
        y[j] = r * std::sin(t);
    }
    constexpr Argb maroon = 0xFF800000;
    addpolyline(g, 1, maroon, std::move(x), std::move(y));
}

} // namespace

int addrose(grcontext &g, num::Values angles, const RoseOptions &options) {
    const int nbins = options.nbins;
    if (nbins < 1) return 0;
    std::vector<int> counts(static_cast<std::size_t>(nbins));
    for (double angle : angles) {
        if (angle < 0 || angle > 360) angle -= 360 * std::floor(angle / 360);
        ++counts[static_cast<std::size_t>(std::clamp(num::toInt(nbins * angle / 360), 0, nbins - 1))];
    }
    const int maxcount = *std::max_element(counts.begin(), counts.end());
    if (!options.draw) return maxcount;

    constexpr Argb tan = 0xFFD2B48C;
    if (options.sectors)
        for (int k = 1; k <= nbins; ++k)
            addsector(g, 1, tan, (k - 1) * 360.0 / nbins, k * 360.0 / nbins,
                      counts[static_cast<std::size_t>(k - 1)], 0, 0, TStrokeDash::Solid, options.equalarea,
                      options.labels && (!options.halfonly || k <= nbins / 2));
    if (options.kernel && angles.size() > 0)
        addkernel(g, angles, angles.size() * 360.0 / nbins, options.equalarea);
    return maxcount;
}
