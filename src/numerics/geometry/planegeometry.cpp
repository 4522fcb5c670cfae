#include "numerics/geometry/planegeometry.h"

#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <tuple>

namespace num {

namespace {

struct NumberedPoint : Point {
    int number; // in the order given
};

// Above 0 when c lies to the left of the line from a to b.
double cross(const Point &a, const Point &b, const Point &c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

// Known points from left to right, each place once, with the first number it has.
std::vector<NumberedPoint> distinctPoints(Values x, Values y) {
    std::vector<NumberedPoint> points;
    for (int i = 1; i <= x.size(); ++i)
        if (!isMissing(x[i]) && !isMissing(y[i])) points.push_back({{x[i], y[i]}, i});
    std::sort(points.begin(), points.end(), [](const NumberedPoint &a, const NumberedPoint &b) {
        return std::tie(a.x, a.y, a.number) < std::tie(b.x, b.y, b.number);
    });
    points.erase(
        std::unique(points.begin(), points.end(), [](const Point &a, const Point &b) { return a == b; }),
        points.end());
    return points;
}

// Adds the boundary from the first to the last of the points, which lie in that order, with all points
// on it but without the last one.
template <class Iterator> void addChain(Iterator first, Iterator last, std::vector<NumberedPoint> &boundary) {
    const std::size_t start = boundary.size();
    for (; first != last; ++first) {
        while (boundary.size() > start + 1 && cross(boundary.end()[-2], boundary.back(), *first) < 0)
            boundary.pop_back();
        boundary.push_back(*first);
    }
    boundary.pop_back();
}

} // namespace

std::vector<Point> convexhull(Values x, Values y) {
    const std::vector<NumberedPoint> points = distinctPoints(x, y);
    if (points.size() < 2) return {points.begin(), points.end()};
    if (std::all_of(points.begin(), points.end(),
                    [&](const Point &p) { return cross(points.front(), points.back(), p) == 0; }))
        return {points.front(), points.back()};

    std::vector<NumberedPoint> boundary;
    addChain(points.begin(), points.end(), boundary);
    addChain(points.rbegin(), points.rend(), boundary);
    const auto lowest = std::min_element(boundary.begin(), boundary.end(),
                                         [](const NumberedPoint &a, const NumberedPoint &b) {
                                             return std::tie(a.y, a.number) < std::tie(b.y, b.number);
                                         });
    std::rotate(boundary.begin(), lowest, boundary.end());
    boundary.push_back(boundary.front());

    // Of several points ahead on the same side, the first given is the next vertex.
    std::vector<Point> hull;
    for (std::size_t i = 0; i + 1 < boundary.size();) {
        hull.push_back(boundary[i]);
        std::size_t next = i + 1;
        for (std::size_t j = next + 1;
             j < boundary.size() && cross(boundary[i], boundary[i + 1], boundary[j]) == 0; ++j)
            if (boundary[j].number < boundary[next].number) next = j;
        i = next;
    }
    return hull;
}

bool areOnOneLine(Values x, Values y) {
    const double xx = variance(x), xy = covariance(x, y), yy = variance(y);
    return xx * yy - xy * xy <= 1e-13 * (xx + yy) * (xx + yy);
}

bool insideconvex(const std::vector<Point> &polygon, double px, double py) {
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Point &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        if ((b.x - px) * (a.y - py) - (a.x - px) * (b.y - py) > 0) return false;
    }
    return true;
}

} // namespace num
