// The window of Timeseries > Correlation > Autocorrelation.
#pragma once

#include "timeseries/correlation/laggedcorrelation.h"
#include "timeseries/seriestab.h"
#include "windows/selecteddata.h"

namespace timeseries {

// The options redraw from `results`, without computing again.
class TautocorrForm : public Analysis<Tcolumns> {
public:
    TautocorrForm();

private:
    // Takes the selected columns without further checks here; a constant one fails later, in
    // autocorr.
    std::optional<Tcolumns> read() override {
        showRoles({}, inRowOrder);
        return getnumbers();
    }
    void compute() override;
    void columnsplot();
    void filltable();

    GraphView *graph;
    ResultGrid *grid;
    Choice<CorrelogramStyle> *plotCombo;
    QCheckBox *confCheck;
    // One for each column, in the order of data().columnlist.
    std::vector<Autocorrelation> results;
};

} // namespace timeseries
