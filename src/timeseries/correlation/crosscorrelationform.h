// The window of Timeseries > Correlation > Cross correlation.
#pragma once

#include "timeseries/correlation/laggedcorrelation.h"
#include "timeseries/seriestab.h"
#include "windows/selecteddata.h"

namespace timeseries {

// The order of the two columns matters: swapping them reverses the sign of the lags.
class TcrosscorrForm : public Analysis<Tcolumns> {
public:
    TcrosscorrForm();

private:
    std::optional<Tcolumns> read() override;
    void compute() override;
    void columnsplot();

    GraphView *graph;
    ResultGrid *grid;
    Choice<CorrelogramStyle> *plotCombo;
    QCheckBox *confCheck;
    QLabel *lagLabel;
    // Its `cn` is needed with the values, as element 1 belongs to lag -cn.
    CrossCorrelation result;
};

} // namespace timeseries
