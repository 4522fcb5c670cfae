// How a calibration shows the observed environmental values against those it reconstructs for the same
// samples.
#pragma once

#include "numerics/context.h"
#include "windows/shared/scattertab.h"

namespace ordination {

// Gives a notice when either is constant.
void checkReconstruction(const ScatterPoints &values, num::Context &context);

// x are the observed values of the first rows; the variable is the first column. Returns the correlation;
// without one, as when there are no y, the plot is empty.
std::optional<double> plotReconstruction(ScatterTab &scatter, const ScatterPoints &values,
                                         const Tmyarray &rows, bool roundAxes);
QString fallingNotice(std::optional<double> correlation); // what R2 hides

void fillReconstruction(ResultGrid &grid, const ScatterPoints &values, const Tmyarray &rows);

} // namespace ordination
