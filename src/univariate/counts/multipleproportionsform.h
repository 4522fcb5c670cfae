// The window of Univariate > Multiple proportion CIs.
#pragma once

#include "numerics/resampling/bootstrap.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TmultiplePropForm : public Analysis<Tmyarray> {
public:
    TmultiplePropForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void filltable();
    void columnsplot();

    GraphView *graph;
    ResultGrid *numbers;
    QCheckBox *confidenceCheck, *flipCheck, *fenceCheck;
    num::Vector<num::Interval> limits; // missing for an incomplete row
};

} // namespace univariate
