// A constant and sinusoids of given periods by least squares, with phases counted from the smallest x; and
// the search for those periods, one after the other. The p value takes no account of that search.
#pragma once

#include "models/points.h"
#include "numerics/context.h"
#include "numerics/curvesteps.h"

namespace models {

enum class Phase { free, cosines, sines };

struct Sinusoid {
    double period = 1;
    double cosine = 0, sine = 0; // the coefficients

    double amplitude() const;
    double phase() const; // of amplitude * cos(angle - phase)
};

struct SinusoidFit {
    double origin = 0, offset = 0;
    std::vector<Sinusoid> components;
    double chisq = 0; // the sum of squared residuals
    double akaike = notAvailable, r2 = notAvailable, p = notAvailable;

    double operator()(double x) const;
    // Enough for each wave, and evenly spaced on linear axes.
    num::CurveSteps curvepoints(num::Interval range, int least) const;
};

constexpr int coefficientCount(int components, Phase phase) {
    return 1 + (phase == Phase::free ? 2 : 1) * components;
}

// The x are not all equal, and no fewer than the coefficients. Akaike's criterion counts periods that were
// searched for in the same points.
SinusoidFit fitSinusoids(const Points &points, Values periods, Phase phase, num::Context &context,
                         bool periodsSearched = false);
TarrayD searchPeriods(const Points &points, int components, Phase phase, num::Context &context);

} // namespace models
