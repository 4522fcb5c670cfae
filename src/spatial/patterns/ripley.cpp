#include "spatial/patterns/ripley.h"

#include "numerics/resampling/repetition.h"

namespace spatial {

namespace {

using std::numbers::pi;

// No circle is wider than the rectangle, so it can cross only the nearer edge of each direction.
class EdgeWeight {
public:
    EdgeWeight(const num::Point &centre, const PatternBox &box)
        : nearer(std::min(centre.x - box.minx, box.maxx - centre.x)),
          farther(std::min(centre.y - box.miny, box.maxy - centre.y)),
          corner(std::hypot(nearer, farther)) {
        if (nearer > farther) std::swap(nearer, farther);
    }

    double operator()(double radius) const {
        if (radius <= nearer) return 1;
        double halfOutside = std::acos(nearer / radius);
        if (radius > farther) halfOutside += std::acos(farther / radius);
        if (radius > corner) halfOutside = halfOutside / 2 + pi / 4;
        return pi / (pi - halfOutside);
    }

private:
    double nearer, farther, corner;
};

// Reorders the points.
void computeripley(PointPattern &points, const PatternBox &box, double area, num::Values dist,
                   num::MutableValues kd, const num::Context &context) {
    std::ranges::sort(points, {}, &num::Point::x);
    std::vector<EdgeWeight> weights;
    for (const num::Point &point : points) weights.emplace_back(point, box);

    const std::size_t n = points.size();
    const int bins = dist.size();
    const double reach = dist[bins], perStep = bins / reach;
    for (std::size_t i = 0; i < n && !context.stopAsked(); ++i)
        for (std::size_t j = i + 1; j < n && points[j].x - points[i].x < reach; ++j) {
            const double d = distanceBetween(points[i], points[j]);
            if (!(d < reach)) continue;
            int k = std::min(static_cast<int>(d * perStep * (1 - 1e-12)) + 1, bins);
            if (d >= dist[k]) ++k;
            kd[k] += weights[i](d) + weights[j](d);
        }

    double sum = 0;
    for (double &value : kd) {
        sum += value;
        value = sum * area / (double(n) * double(n));
    }
}

// The largest deviation of L at any distance.
double largestDeviation(num::Values kd, num::Values expected) {
    double largest = 0;
    for (int k = 1; k <= kd.size(); ++k)
        largest = std::max(largest, std::abs(ripleyL(kd[k]) - ripleyL(expected[k])));
    return largest;
}

// The limits hold at each distance by itself, Ripley's (1979) test of the largest deviation for all of them.
void testAllDistances(const RipleyK &found, const num::TarrayDD &simulated, num::Context &context) {
    const PatternEnvelope &band = found.envelope;
    bool leaves = false;
    for (int k = 1; k <= found.kd.size(); ++k)
        leaves = leaves || found.kd[k] < band.lower[k] || found.kd[k] > band.upper[k];
    const double deviation = largestDeviation(found.kd, band.mean);
    int equalled = 0;
    for (int r = 1; r <= simulated.rows(); ++r)
        equalled += largestDeviation(simulated[r], band.mean) >= deviation;
    const int percent = 100 * equalled / simulated.rows();
    if (leaves && percent >= 5)
        context.notice("The 95% limits hold at a single distance. Of random patterns, "
                       + std::to_string(percent) + "% deviate at some distance as much as these points");
}

} // namespace

PatternBox studyRectangle(const PointPattern &points) {
    const PatternBox box = PatternBox::around(points);
    return box.resized(1.001 * box.width(), 1.001 * box.height());
}

RipleyK ripleyK(const PointPattern &points, double area, num::Random &random, num::Context &context) {
    constexpr int bins = 100, replicates = 400;
    const PatternBox box = studyRectangle(points);
    const double dmax = std::min(box.width(), box.height()) / 2;

    RipleyK result{num::TarrayD(bins), num::TarrayD(bins), {}};
    for (int k = 1; k <= bins; ++k) result.dist[k] = k * dmax / bins;
    PointPattern sorted = points;
    computeripley(sorted, box, area, result.dist, result.kd, context);

    num::TarrayDD simulated(replicates, bins);
    num::repeatInParallel(replicates, 2 * std::ssize(points), random, points, context,
                          [&](int r, num::Random &own, PointPattern &pattern) {
                              scatterPoints(pattern, box, own);
                              computeripley(pattern, box, area, result.dist, simulated[r], context);
                          });
    constexpr int tail = replicates / 40; // 2.5%
    result.envelope = envelopeOf(simulated, tail, replicates - tail);
    testAllDistances(result, simulated, context);
    return result;
}

} // namespace spatial
