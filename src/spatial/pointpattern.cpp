/*
 * Turns columns of x and y into a point pattern, finds its hull and bounding box, and scatters
 * points at random for comparison. A pattern is a vector counted from 0 while the num arrays count
 * from 1, so value i of the columns becomes points[i - 1]. envelopeOf then sums up replicates
 * class by class, one column at a time.
 */
#include "spatial/pointpattern.h"

#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

namespace spatial {

PointPattern patternOf(num::Values x, num::Values y) {
    PointPattern points;
    for (int i = 1; i <= x.size(); ++i) points.push_back({x[i], y[i]});
    return points;
}

PointPattern hullOf(const PointPattern &points) {
    num::TarrayD x, y;
    for (const num::Point &point : points) {
        x.push_back(point.x);
        y.push_back(point.y);
    }
    return num::convexhull(x, y);
}

PatternBox PatternBox::around(const PointPattern &points) {
    const auto [left, right] = std::ranges::minmax(points, {}, &num::Point::x);
    const auto [bottom, top] = std::ranges::minmax(points, {}, &num::Point::y);
    return {left.x, right.x, bottom.y, top.y};
}

// The centre stays put: a box from 0 to 10 resized to a width of 4 runs from 3 to 7.
PatternBox PatternBox::resized(double width, double height) const {
    const auto [x, y] = centre();
    return {x - width / 2, x + width / 2, y - height / 2, y + height / 2};
}

void scatterPoints(PointPattern &points, const PatternBox &box, num::Random &random) {
    for (num::Point &point : points) {
        point.x = random.ran1() * box.width() + box.minx;
        point.y = random.ran1() * box.height() + box.miny;
    }
}

PatternEnvelope envelopeOf(const num::TarrayDD &replicates, int lowerRank, int upperRank) {
    PatternEnvelope envelope;
    for (int k = 1; k <= replicates.columns(); ++k) {
        num::TarrayD values = replicates.column(k);
        envelope.mean.push_back(num::mean(values));
        envelope.lower.push_back(num::select(lowerRank, values));
        envelope.upper.push_back(num::select(upperRank, values));
    }
    return envelope;
}

} // namespace spatial
