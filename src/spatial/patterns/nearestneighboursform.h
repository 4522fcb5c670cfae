// The window of Geometry > Point pattern analysis (2D) > Nearest neighbours.
#pragma once

#include "spatial/patterns/nearestneighbours.h"
#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

class TneighbourForm : public Analysis<DataRows> {
public:
    TneighbourForm();

private:
    std::optional<DataRows> read() override { return getpoints(); }
    void compute() override;
    void columnsplot();
    void filltable();

    NearestNeighbours neighbours{};

    GraphView *graph;
    TextView *report;
    ResultGrid *table;
    Choice<AreaEstimate> *areaCombo;
    Choice<EdgeCorrection> *edgeCombo;
    QSpinBox *binsSpin;
};

} // namespace spatial
