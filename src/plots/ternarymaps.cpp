#include "plots/ternarymaps.h"

#include "numerics/geometry/planegeometry.h"
#include "numerics/linearalgebra/linear.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <vector>

namespace plots {

namespace {

constexpr double height = std::numbers::sqrt3 / 2; // of the triangle
constexpr int rows = 69, columns = 80;

template <class Value> num::TarrayDD grid(const Value &value) {
    num::TarrayDD result(rows, columns);
    for (int r = 1; r <= rows; ++r)
        for (int c = 1; c <= columns; ++c)
            result[r][c] = value((c - 1.0) / (columns - 1), (rows - r) * height / (rows - 1));
    return result;
}

struct Place {
    double x, y, sum = 0;
    int count = 0;

    double distance(double u, double v) const { return std::hypot(x - u, y - v); }
};

// Rows of one composition but other totals are at one place, up to rounding.
std::vector<Place> places(num::Values x, num::Values y, num::Values z) {
    std::vector<Place> result;
    const auto rounded = [](double length) { return std::round(length * 0x1p30); };
    std::map<std::pair<double, double>, std::size_t> numbers;
    for (int i = 1; i <= x.size(); ++i) {
        const auto [found, isNew] = numbers.try_emplace({rounded(x[i]), rounded(y[i])}, result.size());
        if (isNew) result.push_back({x[i], y[i]});
        result[found->second].sum += z[i];
        ++result[found->second].count;
    }
    return result;
}

} // namespace

num::TarrayDD ternaryspline(num::Values x, num::Values y, num::Values z, num::Context &context) {
    const std::vector<Place> points = places(x, y, z);
    const int n = static_cast<int>(points.size());
    if (n < 3) {
        context.fail("Need at least 3 unique points for gridding");
        return {};
    }
    if (num::areOnOneLine(x, y)) { // which rounding can hide from the elimination
        context.fail("Error in Gauss - ill conditioned matrix");
        return {};
    }

    // The distances between the points, and a linear trend.
    num::TarrayDD a(n + 3, n + 3), w(n + 3, 1);
    for (int i = 1; i <= n; ++i) {
        const Place &point = points[static_cast<std::size_t>(i - 1)];
        for (int j = 1; j <= n; ++j)
            a[i][j] = points[static_cast<std::size_t>(j - 1)].distance(point.x, point.y);
        a[i][n + 1] = a[n + 1][i] = 1;
        a[i][n + 2] = a[n + 2][i] = point.x;
        a[i][n + 3] = a[n + 3][i] = point.y;
        w[i][1] = point.sum / point.count;
    }
    if (!num::Gauss(a, w, context)) return {};

    const auto [lowest, highest] = std::minmax_element(z.begin(), z.end());
    return grid([&](double u, double v) {
        if (v > 2 * height * (0.5 - std::fabs(u - 0.5)) + 0.03) return *lowest;
        double value = w[n + 1][1] + w[n + 2][1] * u + w[n + 3][1] * v;
        for (int i = 1; i <= n; ++i)
            value += w[i][1] * points[static_cast<std::size_t>(i - 1)].distance(u, v);
        return std::clamp(value, *lowest, *highest);
    });
}

num::TarrayDD ternarydensity(num::Values x, num::Values y) {
    constexpr double h = 0.08;
    return grid([&](double u, double v) {
        double sum = 0;
        for (int i = 1; i <= x.size(); ++i) {
            const double dx = x[i] - u, dy = y[i] - v;
            sum += std::exp(-(dx * dx + dy * dy) / (2 * h * h));
        }
        return sum / (std::numbers::pi * h * h);
    });
}

} // namespace plots
