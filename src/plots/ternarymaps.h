// Colour maps inside the triangle (0, 0), (1, 0), (0.5, sqrt(3)/2) of a ternary plot, row 1 at the top.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace plots {

// A radial spline through the values z at the points, kept within their range; points at one place count as
// one with the mean value. Fails for fewer than three places or points on one line.
num::TarrayDD ternaryspline(num::Values x, num::Values y, num::Values z, num::Context &context);

// A Gaussian kernel estimate of how dense the points lie.
num::TarrayDD ternarydensity(num::Values x, num::Values y);

} // namespace plots
