/*
 * Sums a kernel around each point at the nodes of a grid. kerneldens cuts the points into batches
 * and adds them to one array in one of two ways: addGaussians splits the kernel into factors,
 * while addBounded skips rows and columns out of reach. The sums are scaled once, at the end, and
 * the radius must be above 0.
 */
#include "spatial/patterns/kerneldensity.h"

#include "numerics/vectors.h"

#include <numbers>
#include <span>

namespace spatial {

namespace {

using Batch = std::span<const num::Point>;

double gaussianFactor(double radii) {
    constexpr double farthest = 26; // the product of two smaller factors is subnormal, and very slow
    return std::abs(radii) < farthest ? std::exp(-radii * radii / 2) : 0;
}

// The kernel is a factor of x times one of y.
void addGaussians(Batch points, const MapGrid &grid, double radius, num::TarrayDD &sums) {
    const int n = static_cast<int>(points.size());
    // Row k holds the x factors of point k. Reusing them on each grid row makes 32 points on 100
    // by 100 nodes cost at most 6400 exponentials, not 320000.
    num::TarrayDD alongX(n, grid.columns);
    for (int k = 1; k <= n; ++k)
        for (int j = 1; j <= grid.columns; ++j)
            alongX[k][j] = gaussianFactor((grid.x(j) - points[k - 1].x) / radius);
    for (int i = 1; i <= grid.rows; ++i)
        for (int k = 1; k <= n; ++k)
            if (const double factor = gaussianFactor((grid.y(i) - points[k - 1].y) / radius); factor > 0)
                num::addScaled(sums[i], factor, alongX[k]);
}

// The kernel at a squared distance below 1, in radii.
double boundedKernel(DensityKernel kernel, double squared) {
    // It takes the square because just one kernel needs the root. At half the radius, squared
    // 0.25, the values are 1.125 (paraboloid), 1 (triangular) and 1 (uniform).
    if (kernel == DensityKernel::Paraboloid) return 1.5 * (1 - squared);
    return kernel == DensityKernel::Triangular ? 2 * (1 - std::sqrt(squared)) : 1;
}

void addBounded(Batch points, const MapGrid &grid, DensityKernel kernel, double radius, num::TarrayDD &sums) {
    const double reach = radius * radius;
    std::vector<std::pair<int, double>> near; // columns, with their squared distances
    for (const num::Point &point : points) {
        near.clear();
        for (int j = 1; j <= grid.columns; ++j)
            if (const double dx = grid.x(j) - point.x; dx * dx < reach) near.emplace_back(j, dx * dx);
        for (int i = 1; i <= grid.rows; ++i) {
            const double dy = grid.y(i) - point.y;
            if (dy * dy >= reach) continue;
            for (const auto &[j, dx2] : near)
                if (const double q = dx2 + dy * dy; q < reach) sums[i][j] += boundedKernel(kernel, q / reach);
        }
    }
}

} // namespace

num::TarrayDD kerneldens(const PointPattern &points, const MapGrid &grid, DensityKernel kernel, double radius,
                         num::Context &context) {
    constexpr std::size_t batchSize = 32; // their factors stay in the cache
    num::TarrayDD density(grid.rows, grid.columns);
    for (std::size_t first = 0; first < points.size() && !context.stopAsked(); first += batchSize) {
        // The last batch may be short: 70 points go as 32, 32 and 6.
        const Batch batch = Batch(points).subspan(first, std::min(batchSize, points.size() - first));
        if (kernel == DensityKernel::Gaussian)
            addGaussians(batch, grid, radius, density);
        else
            addBounded(batch, grid, kernel, radius, density);
        context.progress(double(first) / double(points.size()));
    }
    // Divides by pi r^2 in two steps. After a stop this scales the sums of the batches done so
    // far.
    for (int i = 1; i <= grid.rows; ++i)
        for (double &value : density[i]) value = value / radius / (std::numbers::pi * radius);
    return density;
}

} // namespace spatial
