/*
 * Counts directions in equal classes and draws them as sectors, with an optional density curve on
 * top. Counting comes first and its maximum is returned even when nothing is drawn. The curve is
 * scaled to the same radii as the sectors, so both can be compared.
 */
#include "graphics/charts/rose.h"

#include "graphics/charts/histogram.h"
#include "numerics/rounding.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double radian = std::numbers::pi / 180;

// Deviations from the circular mean. The period is 360 for directions, 180 for axes.
num::TarrayD deviationsOf(num::Values angles, double period) {
    // Stretches one period to a full turn. For axes, 10 and 170 become 20 and 340, whose mean is 0
    // and not 90.
    const double unit = radian * 360 / period;
    double C = 0, S = 0;
    for (const double angle : angles) {
        C += std::cos(angle * unit);
        S += std::sin(angle * unit);
    }
    const double mean = std::atan2(S, C) / unit;
    num::TarrayD deviations(angles);
    // The outer remainder takes the shorter way round: with mean 0, 350 becomes -10.
    for (double &angle : deviations) angle = std::remainder(std::remainder(angle, period) - mean, period);
    return deviations;
}

void addkernel(grcontext &g, num::Values angles, const RoseOptions &options) {
    // The second half only repeats the axes as opposites, so the bandwidth comes from the first
    // half.
    const double h = kernelbandwidth(options.halfonly ? deviationsOf(angles.head(angles.size() / 2), 180)
                                                      : deviationsOf(angles, 360))
                   / 1.5;
    if (!(h > 1e-9)) return;              // all directions are equal
    std::vector<num::NormalCurve> curves; // also where they reach across 0
    for (const double angle : angles)
        for (const double turn : {-360, 0, 360}) curves.push_back({angle + turn, h});
    // The area under the curve equals that of the classes: 72 angles in 12 classes give 2160, and
    // an even density of 1/360 then gives radius 6, the mean count.
    const double area = angles.size() * 360.0 / options.nbins;
    std::vector<double> x, y;
    for (const double t : num::curvepoints(0, 360, 49, curves)) {
        double sum = 0;
        for (const double angle : angles) {
            // Distances across 0 count as short ones, so the curve closes on itself.
            const double distance = std::remainder(t - angle, 360);
            sum += std::exp(-0.5 * (distance / h) * (distance / h));
        }
        double r = area * sum / (std::sqrt(2 * std::numbers::pi) * angles.size() * h);
        if (options.equalarea) r = std::sqrt(r);
        x.push_back(r * std::cos(t * radian));
        y.push_back(r * std::sin(t * radian));
    }
    constexpr Argb maroon = 0xFF800000;
    addpolyline(g, Layer::Data, maroon, std::move(x), std::move(y));
}

} // namespace

int addrose(grcontext &g, num::Values angles, const RoseOptions &options) {
    const int nbins = options.nbins;
    if (nbins < 1) return 0;
    std::vector<int> counts(static_cast<std::size_t>(nbins));
    for (double angle : angles) {
        // Floor also handles negative angles: -30 becomes 330. Exactly 360 stays, and the clamp
        // below puts it in the last class.
        if (angle < 0 || angle > 360) angle -= 360 * std::floor(angle / 360);
        ++counts[static_cast<std::size_t>(std::clamp(num::toInt(nbins * angle / 360), 0, nbins - 1))];
    }
    const int maxcount = *std::max_element(counts.begin(), counts.end());
    if (!options.draw) return maxcount;

    constexpr Argb tan = 0xFFD2B48C;
    if (options.sectors)
        for (int k = 1; k <= nbins; ++k) {
            const int count = counts[static_cast<std::size_t>(k - 1)];
            // A sector's area grows with the square of its radius, so the root makes area
            // proportional to count.
            const double r = options.equalarea ? std::sqrt(count) : count, width = 360.0 / nbins;
            addsector(g, tan, (k - 1) * width, k * width, r);
            if (count == 0 || !options.labels || (options.halfonly && k > nbins / 2)) continue;
            const double middle = (k - 0.5) * width * radian;
            addtextcenter(g, Layer::Over, black, 0.8 * r * std::cos(middle), 0.8 * r * std::sin(middle),
                          QString::number(count));
        }
    if (options.kernel && angles.size() > 0) addkernel(g, angles, options);
    return maxcount;
}
