// The table of points with the values and residuals of the curve fitted to them.
#pragma once

#include "models/points.h"
#include "windows/resultgrid.h"

namespace models {

void fillResidualTable(ResultGrid &grid, const QStringList &headings, Points points,
                       std::function<double(double)> curve);

} // namespace models
