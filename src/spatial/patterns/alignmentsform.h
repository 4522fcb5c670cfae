// The window of Geometry > Point pattern analysis (2D) > Point alignments.
#pragma once

#include "spatial/patterns/alignments.h"
#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

class TpointalignForm : public Analysis<DataRows> {
public:
    TpointalignForm();

private:
    std::optional<DataRows> read() override { return getpoints(); }
    void takeNewData() override;
    void compute() override;
    // radius is the one computed with, for the length of the lines, not the field's present value.
    void columnsplot(const std::vector<PointAlignment> &alignments, double radius);
    void filltable(const std::vector<PointAlignment> &alignments);

    GraphView *graph;
    ResultGrid *numbers;
    // takeNewData() overwrites both, so values typed for one data set don't carry over to the
    // next.
    NumberField *radiusEdit, *alphaEdit;
    QCheckBox *dispersionCheck;
};

} // namespace spatial
