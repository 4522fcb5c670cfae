// The Fourier coefficients of an outline's tangent angle along its length, less the steady turn of a circle
// (Haines and Crampton 2000).
#pragma once

#include "numerics/geometry/planegeometry.h"

#include <array>
#include <complex>
#include <numbers>

namespace morphometrics {

inline constexpr int NPTS = 1024; // samples along an outline
inline constexpr double sampleStep = 2 * std::numbers::pi / NPTS;
inline constexpr int lowestFrequency = 2, highestFrequency = 24;
inline constexpr int NCOEFF = highestFrequency + 1; // positions of the transform, from frequency 0

// Where the iterations for a segment and for a whole outline end.
inline constexpr int maximumSteps = 100;
inline constexpr double negligibleGap = 0x1p-32;

using Complex = std::complex<double>;
using Outline = std::vector<num::Point>;
using Spectrum = std::array<Complex, NCOEFF>; // by frequency; 0 below the lowest

// The spectrum for a starting point that lies further along the outline by this angle, of 2 pi.
Spectrum shifted(Spectrum spectrum, double angle);
double squaredDistance(const Spectrum &a, const Spectrum &b);

// The outline from the first `modes` harmonics, closed by a first harmonic: of length 2 pi, around the
// origin. Empty when it can't be closed.
Outline reconstruct(const Spectrum &spectrum, int modes);

} // namespace morphometrics
