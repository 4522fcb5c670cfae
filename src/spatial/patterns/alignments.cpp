/*
 * Finds points whose neighbours lie along an axis. findAlignments sorts a copy of the points by x,
 * lets insidecircle sum doubled directions and distances over a window of that copy, and gets a
 * p-value from the mean length through alignmentP. The outer loop follows the caller's order, so
 * the results do too.
 */
#include "spatial/patterns/alignments.h"

#include "numerics/distributions/distributions.h"
#include "spatial/directional/directions.h"

namespace spatial {

namespace {

struct Neighbourhood {
    int count = 0;
    Resultant doubled; // of twice the directions to the neighbours
    double distances = 0;
};

// byX must be sorted by x: the search starts at the first point not left of the circle and ends at
// the first one right of it.
Neighbourhood insidecircle(const PointPattern &byX, const num::Point &centre, double radius) {
    Neighbourhood circle;
    auto other = std::ranges::lower_bound(byX, centre.x - radius, {}, &num::Point::x);
    for (; other != byX.end() && other->x <= centre.x + radius; ++other) {
        const double dx = other->x - centre.x, dy = other->y - centre.y, d = distanceBetween(*other, centre);
        if (d >= radius || d == 0) continue; // a point in the same place lies in no direction
        ++circle.count;
        // The cosine and sine of twice the angle. Neighbours at (1, 0) and (-1, 0) from the centre
        // both add (1, 0) and reinforce each other, while one at (0, 1) adds (-1, 0) and cancels.
        circle.doubled += {(dx * dx - dy * dy) / (d * d), 2 * dx * dy / (d * d)};
        circle.distances += d;
    }
    return circle;
}

// The modified Rayleigh test; few neighbours have critical values of their own.
double alignmentP(int k, double Rbar) {
    // The rows are for k = 2 to 7, scanned from the strictest value down: k = 2 with Rbar 0.998
    // reaches 0.997 but not 0.9992 and returns 0.03. Below the first value the formula decides.
    static constexpr double critical[][3] = {{0.988, 0.997, 0.9992}, {0.885, 0.941, 0.97},
                                             {0.768, 0.847, 0.905},  {0.677, 0.754, 0.816},
                                             {0.618, 0.69, 0.753},   {0.572, 0.642, 0.702}};
    static constexpr double levels[] = {0.07, 0.03, 0};
    if (k <= 7)
        for (const int level : {2, 1, 0})
            if (Rbar >= critical[k - 2][level]) return levels[level];
    return num::pChiSquare((2 * k - 1) * Rbar * Rbar + k * std::pow(Rbar, 4) / 2, 2);
}

bool insideboundary(const num::Point &point, const PatternBox &box, double margin) {
    return box.minx + margin <= point.x && point.x <= box.maxx - margin && box.miny + margin <= point.y
        && point.y <= box.maxy - margin;
}

} // namespace

std::vector<PointAlignment> findAlignments(const PointPattern &points, const AlignmentOptions &options,
                                           num::Context &context) {
    const PatternBox box = PatternBox::around(points);
    PointPattern byX = points;
    std::ranges::stable_sort(byX, {}, &num::Point::x);

    std::vector<PointAlignment> found;
    for (std::size_t i = 0; i < points.size() && !context.stopAsked(); ++i) {
        context.progress(double(i) / double(points.size()));
        if (!insideboundary(points[i], box, options.radius)) continue;
        const auto [k, doubled, distances] = insidecircle(byX, points[i], options.radius);
        // The test on k comes first, as alignmentP would index before its table with k below 2.
        if (k < 2 || alignmentP(k, doubled.length() / k) >= options.alpha) continue;
        // A fraction of the radius: distances 5, 7 and 8 within a radius of 10 give 20 / 30 =
        // 0.667, which the filter keeps.
        const double mean = distances / (k * options.radius);
        if (options.dispersionFilter && (mean <= 0.6 || mean >= 0.74)) continue;
        found.push_back({points[i], doubled.direction() / 2});
    }
    return found;
}

} // namespace spatial
