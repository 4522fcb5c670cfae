/*
 * Measures from each point to its nearest neighbour and compares the mean distance with that
 * expected of randomly scattered points. NeighbourSweep sorts indices by x once, then finds one
 * neighbour per rank; nearestNeighbours stores the results under the points' own numbers and
 * derives R and Z from them. The correction decides whether the sweep wraps around the box and
 * which formulas apply.
 */
#include "spatial/patterns/nearestneighbours.h"

#include "numerics/distributions/distributions.h"
#include "numerics/geometry/polygonarea.h"
#include "numerics/statistics/descriptive.h"
#include "spatial/directional/directions.h"

#include <numeric>

namespace spatial {

namespace {

using std::numbers::pi;

// Looks left and right of a point until x alone is farther than the nearest point found.
class NeighbourSweep {
public:
    // Keeps a reference to points, so the pattern must outlive the sweep.
    NeighbourSweep(const PointPattern &points, bool torus)
        : points(points), box(PatternBox::around(points)), torus(torus), order(points.size()) {
        std::iota(order.begin(), order.end(), 0);
        std::ranges::sort(order, {}, [&points](int i) { return points[i].x; });
    }

    int pointAt(int rank) const { return order[rank]; }

    // Takes a rank in the order of x, not an index, and returns the vector from the neighbour to
    // the point.
    num::Point fromNeighbour(int rank) const {
        const int n = static_cast<int>(order.size());
        const num::Point &point = points[order[rank]];
        // Pairs compare by distance, then index, so of equally near points the one with the lower
        // index wins.
        std::pair<double, int> nearest{INFINITY, n};
        num::Point vector;
        for (const int step : {-1, 1})
            for (int k = 1, next = rank + step; k < n && (torus || (next >= 0 && next < n));
                 ++k, next += step) {
                const int j = order[(next + n) % n];
                const num::Point direct{point.x - points[j].x, point.y - points[j].y};
                num::Point d{wrapped(direct.x, box.width()), wrapped(direct.y, box.height())};
                if (std::abs(d.x) > nearest.first) break;
                // In a box 10 wide, points at x = 0 and x = 10 with the same y are 0 apart once
                // wrapped, so the direct 10 is used. Duplicates still come out at 0.
                if (vanishes(d)) d = direct; // the torus lays opposite points of the edge on each other
                if (const std::pair candidate{distanceBetween(d, {}), j}; candidate < nearest) {
                    nearest = candidate;
                    vector = d;
                }
            }
        return vector;
    }

private:
    // The shorter way round: with a side of 10, a difference of 8 becomes -2, while 5 stays.
    double wrapped(double difference, double side) const {
        return torus && 2 * std::abs(difference) > side ? difference - std::copysign(side, difference)
                                                        : difference;
    }

    bool vanishes(const num::Point &d) const {
        return std::abs(d.x) <= 1e-9 * box.width() && std::abs(d.y) <= 1e-9 * box.height();
    }

    const PointPattern &points;
    PatternBox box;
    bool torus;
    std::vector<int> order; // by x
};

} // namespace

double patternArea(const PointPattern &points, AreaEstimate estimate) {
    const double rectangle = PatternBox::around(points).area();
    if (estimate == AreaEstimate::Rectangle) return rectangle;
    const double hull = num::signedArea(hullOf(points));
    return hull > 1e-9 * rectangle ? hull : 0; // points on a line are off it by their rounding errors
}

NearestNeighbours nearestNeighbours(const PointPattern &points, double area, EdgeCorrection correction,
                                    num::Context &context) {
    const int n = static_cast<int>(points.size());
    NearestNeighbours result{correction, area, num::TarrayD(n), num::TarrayD(n), 0, 0, 0, 0, 0};
    const NeighbourSweep sweep(points, correction == EdgeCorrection::WrapAround);
    for (int rank = 0; rank < n && !context.stopAsked(); ++rank) {
        const num::Point vector = sweep.fromNeighbour(rank);
        const int i = sweep.pointAt(rank) + 1;
        result.nndists[i] = distanceBetween(vector, {});
        // Reduced to 180 degrees, so two mutual neighbours get the same direction whichever of
        // them it is measured from.
        result.directions[i] = reducedAngle(std::atan2(vector.y, vector.x) / radiansPerDegree, 180);
        context.progress(double(rank) / n);
    }

    const double N = n;
    // For area 100 and 25 points the expected distance is 1 and the variance about 0.0109, so
    // without Donnelly's terms a mean of 1.2 gives R = 1.2 and Z about 1.9.
    result.delta = 0.5 * std::sqrt(area / N);
    double variance = (4 - pi) * area / (4 * pi * N * N);
    if (correction == EdgeCorrection::Donnelly) {
        // The perimeter is that of the bounding box, even where area is the hull's. With area 100,
        // perimeter 40 and 25 points delta grows from 1 to about 1.095.
        const PatternBox box = PatternBox::around(points);
        const double perimeter = 2 * (box.width() + box.height());
        result.delta += (0.0514 + 0.0412 / std::sqrt(N)) * perimeter / N;
        variance = 0.07 * area / (N * N) + 0.037 * perimeter * std::sqrt(area / std::pow(N, 5));
    }
    result.dmean = num::mean(result.nndists);
    result.R = result.dmean / result.delta;
    result.Z = (result.dmean - result.delta) / std::sqrt(variance);
    result.p = num::pNormal(result.Z);
    return result;
}

} // namespace spatial
