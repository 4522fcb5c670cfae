// The window of Geometry > Points with z values (2D+z) > Spatial autocorrelation.
#pragma once

#include "spatial/selectedpoints.h"
#include "spatial/surfaces/moran.h"
#include "windows/analysiswindow.h"

namespace spatial {

class TspatautocorrForm : public Analysis<DataRows> {
public:
    TspatautocorrForm();

private:
    std::optional<DataRows> read() override { return getpointswithz("Three columns required"); }
    void compute() override;
    void columnsplot();
    void fillgrid();

    MoranCorrelogram correlogram;

    GraphView *graph;
    ResultGrid *numbers;
    QCheckBox *critCheck;
    CountField *binsEdit;
    Radios<bool> *countsRadios;
};

} // namespace spatial
