// Ripley's (1977) K function in a rectangle, with his edge correction by the share of a circle's
// circumference that lies inside. The sum over the pairs is divided by n squared, not by n (n - 1).
#pragma once

#include "numerics/context.h"
#include "spatial/pointpattern.h"

#include <numbers>

namespace spatial {

// The bounding box, enlarged so that no point lies on its edge.
PatternBox studyRectangle(const PointPattern &points);

struct RipleyK {
    num::TarrayD dist;        // 100 steps up to half the rectangle's shorter side
    num::TarrayD kd;          // from the pairs that are closer than this
    PatternEnvelope envelope; // 95% of 400 random patterns
};

// The rectangle of the points has an area; `area` only scales K.
RipleyK ripleyK(const PointPattern &points, double area, num::Random &random, num::Context &context);

inline double ripleyL(double K) { return std::sqrt(K / std::numbers::pi); }

} // namespace spatial
