#include "numerics/distributions/normalcurves.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>
#include <numeric>

namespace num {

namespace {

// Halves a segment as long as it is longer than a quarter of the standard deviation of a curve that rises
// there.
void addsegment(TarrayD &points, double from, double to, const std::vector<NormalCurve> &curves) {
    constexpr double reach = 4, coarsest = 0.25; // standard deviations
    std::vector<NormalCurve> narrow;
    std::ranges::copy_if(curves, std::back_inserter(narrow), [&](const NormalCurve &curve) {
        return to - from > coarsest * curve.stdev && to > curve.mean - reach * curve.stdev
            && from < curve.mean + reach * curve.stdev;
    });
    const double middle = std::midpoint(from, to);
    if (narrow.empty() || !(from < middle && middle < to)) return points.push_back(to);
    addsegment(points, from, middle, narrow);
    addsegment(points, middle, to, narrow);
}

} // namespace

TarrayD curvepoints(double from, double to, int segments, const std::vector<NormalCurve> &curves) {
    const auto end = [&](int segment) { return from + segment * (to - from) / segments; };
    TarrayD points{from};
    for (int i = 1; i <= segments; ++i) addsegment(points, end(i - 1), end(i), curves);
    return points;
}

TarrayD sumofcurves(const TarrayD &points, const std::vector<NormalCurve> &curves) {
    constexpr double reach = 39; // standard deviations; beyond them a double holds nothing but 0
    TarrayD sum(points.size());
    for (const auto &[mean, stdev] : curves) {
        const double top = 1 / (std::sqrt(2 * std::numbers::pi) * stdev);
        const double *x = std::lower_bound(points.begin(), points.end(), mean - reach * stdev);
        for (; x != points.end() && *x <= mean + reach * stdev; ++x) {
            const double distance = (*x - mean) / stdev;
            sum.begin()[x - points.begin()] += top * std::exp(-0.5 * distance * distance);
        }
    }
    return sum;
}

} // namespace num
