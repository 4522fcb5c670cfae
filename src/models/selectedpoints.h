// The selected rows as the points of a fit.
#pragma once

#include "models/points.h"
#include "windows/selecteddata.h"

namespace models {

inline Points pointsOf(const DataRows &rows) { return {rows.x(), rows.y()}; }

// Two columns with at least that many complete pairs, whose x are not all equal.
std::optional<DataRows> getcurvepairs(int least);

// The rows of these numbers, in their order.
DataRows chosenRows(const DataRows &rows, const num::TarrayI &numbers);

} // namespace models
