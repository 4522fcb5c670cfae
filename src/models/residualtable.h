// The table of points with the values and residuals of the curve fitted to them.
#pragma once

#include "models/points.h"
#include "windows/resultgrid.h"

namespace models {

// The points get `digits` digits, what is computed six.
void fillResidualTable(ResultGrid &grid, const QStringList &headings, Points points, int digits,
                       std::function<double(double)> curve);

} // namespace models
