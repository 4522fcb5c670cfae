// A graph of shapes: without axes, and with one scale for x and y.
#pragma once

#include "numerics/geometry/planegeometry.h"
#include "windows/analysiswindow.h"

namespace morphometrics {

GraphView *addShapeGraph(AnalysisWindow &window);

GraphView *addOutlineGraph(AnalysisWindow &window);
void resetOutlineGraph(GraphView &view); // to the settings that it started with
void drawOutline(GraphView &view, const std::vector<num::Point> &points);

} // namespace morphometrics
