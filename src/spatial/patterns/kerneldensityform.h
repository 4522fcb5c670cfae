// The window of Geometry > Point pattern analysis (2D) > Kernel density.
#pragma once

#include "spatial/patterns/kerneldensity.h"
#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

// The points with their groups, which the convex hulls are drawn from.
struct GroupedPoints : DataRows {
    // One number for each entry of rows, in the same order.
    num::TarrayI group1nums;
    int numgroups1;
};

class Tkerneldens2DForm : public Analysis<GroupedPoints> {
public:
    Tkerneldens2DForm();

private:
    std::optional<GroupedPoints> read() override;
    void takeNewData() override;
    void compute() override;
    void columnsplot();
    void filltable();

    // The grid that density was computed on, which may differ from what the boxes show now;
    // replace the two together.
    MapGrid grid;
    num::TarrayDD density;

    GraphView *graph;
    ResultGrid *numbers;
    Choice<DensityKernel> *functionCombo;
    QSpinBox *columnNumberBox, *rowNumberBox;
    NumberField *radiusEdit;
    QCheckBox *dataCheck, *labelsCheck, *convexhullCheck, *contourCheck, *cropCheck;
};

} // namespace spatial
