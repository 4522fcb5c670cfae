// The loadings of one component or factor: a bar for each variable.
#pragma once

#include "graphics/graphview.h"

struct LoadingsChart {
    num::TarrayD values;
    QStringList names;
    QString axisText = {};
    Argb color = aqua;
    num::TarrayD lower = {}, upper = {}; // intervals, if there are any
};

GraphView *asLoadingsChart(GraphView *view); // gives a new view the settings that the user may then change
void drawLoadings(GraphView &view, const LoadingsChart &chart);
