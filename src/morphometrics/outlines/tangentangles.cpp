#include "morphometrics/outlines/tangentangles.h"

#include <cmath>

namespace morphometrics {

namespace {

using std::numbers::pi;

// Gauss-Lobatto on [0, 1]
constexpr struct {
    double u, weight;
} quadrature[] = {{0, 1.0 / 20},
                  {0.17267316464601143, 49.0 / 180},
                  {0.5, 32.0 / 90},
                  {0.82732683535398857, 49.0 / 180},
                  {1, 1.0 / 20}};

struct Segment {
    double direction = 0;      // of its chord
    double length = 0;         // of the chord until it is fitted, then of the arc
    double start = 0, end = 0; // the tangents there, against the chord
    double curvature = 0;

    // The tangent against the chord, at a fraction of the arc.
    double deviation(double u) const { return start * (1 - u) + end * u - curvature * u * (1 - u) / 2; }
};

// Finds the curvature with which the arc ends on the chord, by damped Newton steps.
void FITSPL(Segment &segment) {
    constexpr double inverseBound = 124;                   // the second derivative is at most about 1 / 124
    segment.curvature = 6 * (segment.start + segment.end); // right for small angles
    for (int step = 1; step <= maximumSteps; ++step) {
        double offset = 0, slope = 0;
        for (const auto &[u, weight] : quadrature) {
            offset += weight * std::sin(segment.deviation(u));
            slope -= weight * u * (1 - u) / 2 * std::cos(segment.deviation(u));
        }
        if (std::abs(offset) <= negligibleGap || slope == 0) break;
        const double damping = std::min(1.0, inverseBound * slope * slope / std::abs(offset));
        segment.curvature -= damping * offset / slope;
    }
    double advance = 0;
    for (const auto &[u, weight] : quadrature) advance += weight * std::cos(segment.deviation(u));
    segment.length /= advance;
}

// Sets the tangent at the vertex between them, within 90 degrees of both chords.
void join(Segment &before, Segment &after, double turn) {
    const double unevenness = (before.length - after.length) / (before.length + after.length);
    const double circle = turn / 2 + std::atan(std::tan(turn / 2) * unevenness);
    before.end = std::min(std::max(circle, std::max(0.0, turn) - pi / 2), std::min(0.0, turn) + pi / 2);
    after.start = before.end - turn;
}

// The tangent angles at equal distances along the fitted segments.
std::vector<double> GETSPL(const std::vector<Segment> &segments) {
    double perimeter = 0;
    for (const Segment &segment : segments) perimeter += segment.length;
    std::vector<double> angles(NPTS);
    auto segment = segments.begin();
    double passed = 0;
    for (int j = 0; j < NPTS; ++j) {
        const double place = j * perimeter / NPTS;
        while (passed + segment->length <= place && segment + 1 != segments.end())
            passed += segment++->length;
        angles[j] = segment->direction + segment->deviation((place - passed) / segment->length);
    }
    return angles;
}

} // namespace

TangentAngles tangentAngles(const Outline &vertices) {
    const std::size_t n = vertices.size();
    std::vector<Segment> segments(n);
    std::vector<Complex> along(n); // unit vectors
    for (std::size_t i = 0; i < n; ++i) {
        const num::Point &from = vertices[i], &to = vertices[(i + 1) % n];
        const Complex chord(to.x - from.x, to.y - from.y);
        segments[i].length = std::abs(chord);
        along[i] = chord / segments[i].length;
    }

    TangentAngles result;
    double turned = 0;
    for (std::size_t i = 0, before = n - 1; i < n; before = i++) {
        const Complex turn = along[i] * std::conj(along[before]);
        result.sharpCorner |= turn.real() < 0;
        join(segments[before], segments[i], std::arg(turn));
        turned += std::arg(turn);
        segments[i].direction = std::arg(along.back()) + turned;
    }
    for (Segment &segment : segments) FITSPL(segment);
    result.angles = GETSPL(segments);
    result.winding = static_cast<int>(std::lround(turned / (2 * pi)));
    return result;
}

} // namespace morphometrics
