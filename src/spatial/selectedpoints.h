// The selection as the windows of this folder read it. Nothing after an error box when it can't be used.
#pragma once

#include "spatial/pointpattern.h"
#include "windows/selecteddata.h"

namespace spatial {

inline constexpr int mostSpatialBins = 10'000;

std::optional<DataRows> getanglepairs(); // two columns, whatever their roles
std::optional<DataRows> getpoints();
std::optional<DataRows> getpointswitharea(); // their bounding box has one
std::optional<DataRows> getpointswithz(const QString &notThree, const AtLeast &rows = {});

inline PointPattern patternOf(const DataRows &rows) { return patternOf(rows.x(), rows.y()); }

} // namespace spatial
