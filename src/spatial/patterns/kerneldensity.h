// The density of points in the plane as a sum of kernels, divided by pi r^2 for every kernel: a point adds
// the volume 2 (Gaussian, r is the standard deviation), 3/4 (paraboloid), 2/3 (triangular) or 1 (uniform).
#pragma once

#include "numerics/context.h"
#include "spatial/mapgrid.h"

namespace spatial {

enum class DensityKernel { Gaussian, Paraboloid, Triangular, Uniform };

num::TarrayDD kerneldens(const PointPattern &points, const MapGrid &grid, DensityKernel kernel, double radius,
                         num::Context &context);

} // namespace spatial
