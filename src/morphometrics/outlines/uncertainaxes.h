// Whether the first harmonic's ellipses lay like outlines alike. Nearly round ones have their major axis now
// here, now there.
#pragma once

#include "numerics/arrays.h"

#include <string>

namespace morphometrics {

// Takes elliptic Fourier coefficients of at least 4 harmonics, a row for each outline. Size, rotation and
// starting points don't matter.
bool haveUncertainAxes(const num::TarrayDD &coefficients);

// What to do then. The common allometric component needs the size.
inline const std::string turnsAlike =
    "Transform > Landmarks > Procrustes (2D+3D) with \"Keep size\" turns them alike if all start at the same place";

} // namespace morphometrics
