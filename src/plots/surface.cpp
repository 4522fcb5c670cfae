#include "plots/surface.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace plots {

namespace {

class Range {
public:
    void add(double value) {
        low = std::min(low, value);
        high = std::max(high, value);
    }
    double width() const { return high > low ? high - low : 0; }
    // Runs from 0 for the lowest value to 1 for the highest.
    double share(double value) const { return high > low ? (value - low) / (high - low) : 0.5; }

private:
    double low = std::numeric_limits<double>::infinity(), high = -low;
};

// The place of a node in the surface's box: shares of its three sides.
struct Node {
    double x, depth, height;
};
constexpr Node unknown{NAN, NAN, NAN};

template <class NodeAt>
scene3d::Mesh surface(int rows, int columns, double width, double depth, double height, NodeAt nodeAt) {
    std::vector<QVector3D> points;
    std::vector<float> values;
    const std::size_t count = static_cast<std::size_t>(rows) * static_cast<std::size_t>(columns);
    points.reserve(count);
    values.reserve(count);
    for (int i = 1; i <= rows; ++i)
        for (int j = 1; j <= columns; ++j) {
            const Node node = nodeAt(i, j);
            points.emplace_back(static_cast<float>(width * (node.x - 0.5)),
                                static_cast<float>(height * (0.5 - node.height)),
                                static_cast<float>(depth * (node.depth - 0.5)));
            values.push_back(static_cast<float>(node.height));
        }
    return scene3d::gridMesh(rows, columns, std::move(points), std::move(values));
}

} // namespace

scene3d::Mesh heightSurface(const num::TarrayDD &heights) {
    const int rows = heights.rows(), columns = heights.columns();
    Range range;
    for (int i = 1; i <= rows; ++i)
        for (const double height : heights[i])
            if (!num::isMissing(height)) range.add(height);

    const double cell = 40.0 / std::max(rows, columns);
    return surface(rows, columns, cell * rows, cell * columns, 19, [&](int i, int j) {
        if (num::isMissing(heights[i][j])) return unknown;
        return Node{(i - 1.0) / (rows - 1), (j - 1.0) / (columns - 1), range.share(heights[i][j])};
    });
}

scene3d::Mesh parametricSurface(const num::TarrayDD &points) {
    const int rows = points.rows(), columns = points.columns() / 3;
    const auto isKnown = [&](int i, int j) {
        const auto row = points[i];
        return !num::isMissing(row[3 * j - 2]) && !num::isMissing(row[3 * j - 1])
            && !num::isMissing(row[3 * j]);
    };
    Range x, y, z;
    for (int i = 1; i <= rows; ++i)
        for (int j = 1; j <= columns; ++j) {
            if (!isKnown(i, j)) continue;
            x.add(points[i][3 * j - 2]);
            y.add(points[i][3 * j - 1]);
            z.add(points[i][3 * j]);
        }

    double longest = std::max({x.width(), y.width(), z.width()});
    if (longest == 0) longest = 1;
    return surface(rows, columns, x.width() / longest, y.width() / longest, z.width() / longest,
                   [&](int i, int j) {
                       if (!isKnown(i, j)) return unknown;
                       return Node{x.share(points[i][3 * j - 2]), y.share(points[i][3 * j - 1]),
                                   z.share(points[i][3 * j])};
                   });
}

} // namespace plots
