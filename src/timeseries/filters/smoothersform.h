// The window of Timeseries > Simple smoothers.
#pragma once

#include "timeseries/filters/smoothers.h"
#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"

namespace timeseries {

class TsmoothForm : public Analysis<DataRows> {
public:
    TsmoothForm();

private:
    std::optional<DataRows> read() override {
        // Three values just fill the smallest window, which has 3 points.
        return getspacedvalues("One column not selected", {3, "At least 3 values must be given"});
    }
    void takeNewData() override;
    void compute() override;
    void columnsplot();

    GraphView *graph;
    ResultGrid *grid;
    Choice<SimpleSmoother> *filtertypeCombo;
    QSpinBox *avnSpin;
    QDoubleSpinBox *alphaSpin;
    QCheckBox *origCheck, *flipCheck;
    // The last smoothed series, set when a task of compute() delivers its result and drawn by
    // columnsplot() at each redraw.
    num::TarrayD vecout;
};

} // namespace timeseries
