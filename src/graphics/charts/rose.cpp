#include "graphics/charts/rose.h"

#include "graphics/charts/histogram.h"
#include "numerics/rounding.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double radian = std::numbers::pi / 180;

// From the circular mean. The period is 360 for directions, 180 for axes.
num::TarrayD deviationsOf(num::Values angles, double period) {
    const double unit = radian * 360 / period;
    double C = 0, S = 0;
    for (const double angle : angles) {
        C += std::cos(angle * unit);
        S += std::sin(angle * unit);
    }
    const double mean = std::atan2(S, C) / unit;
    num::TarrayD deviations(angles);
    for (double &angle : deviations) angle = std::remainder(std::remainder(angle, period) - mean, period);
    return deviations;
}

void addkernel(grcontext &g, num::Values angles, const RoseOptions &options) {
    const double h = kernelbandwidth(options.halfonly ? deviationsOf(angles.head(angles.size() / 2), 180)
                                                      : deviationsOf(angles, 360))
                   / 1.5;
    if (!(h > 1e-9)) return; // all directions are equal
    // The steps are divided where a narrow peak would fall between them.
    constexpr double steps = 49, mostDivisions = 16;
    const auto points =
        static_cast<std::size_t>(steps * std::min(std::ceil(360 / steps / h), mostDivisions)) + 1;
    const double area = angles.size() * 360.0 / options.nbins;
    std::vector<double> x(points), y(points);
    for (std::size_t j = 0; j < points; ++j) {
        const double t = static_cast<double>(j) * 2 * std::numbers::pi / static_cast<double>(points - 1);
        double sum = 0;
        for (const double angle : angles) {
            const double distance = std::remainder(t / radian - angle, 360);
            sum += std::exp(-0.5 * (distance / h) * (distance / h));
        }
        double r = area * sum / (std::sqrt(2 * std::numbers::pi) * angles.size() * h);
        if (options.equalarea) r = std::sqrt(r);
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
    if (options.kernel && angles.size() > 0) addkernel(g, angles, options);
    return maxcount;
}
