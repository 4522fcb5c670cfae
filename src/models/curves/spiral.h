// The logarithmic spiral r = a exp(b angle) or Archimedes' r = a + b angle through points in their order
// along it. Nelder and Mead's (1965) simplex finds the centre with the least squared deviation of the radii.
#pragma once

#include "models/points.h"

namespace models {

enum class SpiralType { logarithmic, archimedes };

struct SpiralFit {
    SpiralType spirtype = SpiralType::logarithmic;
    double xfit = 0, yfit = 0; // the centre
    double afit = notAvailable, bfit = notAvailable;
    double rms = std::numeric_limits<double>::infinity(); // when there is no fit
    num::Interval angles{};                               // of the points, unwrapped

    double radius(double angle) const;
    double expansion() const; // of the radius in a whorl; |b| for Archimedes' spiral
    Points curve(bool extrapolateInwards) const;
};

SpiralFit fitSpiral(const Points &points, SpiralType type); // at least three

} // namespace models
