// What the analyses of points in the plane share: their box, and random patterns to compare them with.
#pragma once

#include "numerics/geometry/planegeometry.h"
#include "numerics/resampling/random.h"

#include <cmath>

namespace spatial {

using PointPattern = std::vector<num::Point>;

inline double distanceBetween(const num::Point &a, const num::Point &b) {
    const double dx = a.x - b.x, dy = a.y - b.y;
    return std::sqrt(dx * dx + dy * dy);
}

PointPattern patternOf(num::Values x, num::Values y);
PointPattern hullOf(const PointPattern &points);

struct PatternBox {
    double minx = 0, maxx = 0, miny = 0, maxy = 0;

    static PatternBox around(const PointPattern &points); // at least one

    double width() const { return maxx - minx; }
    double height() const { return maxy - miny; }
    double area() const { return width() * height(); }
    num::Point centre() const { return {(minx + maxx) / 2, (miny + maxy) / 2}; }
    PatternBox resized(double width, double height) const; // about the centre
};

// Moves every point to a random place in the box, with two draws for each: x, then y.
void scatterPoints(PointPattern &points, const PatternBox &box, num::Random &random);

// What the random patterns give in each class of distances.
struct PatternEnvelope {
    num::TarrayD lower, upper, mean;
};
// `replicates` has a row for each pattern; the limits are the values of these ranks.
PatternEnvelope envelopeOf(const num::TarrayDD &replicates, int lowerRank, int upperRank);

} // namespace spatial
