// The window of Timeseries > FIR filter.
#pragma once

#include "timeseries/filters/firfilter.h"
#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"

namespace timeseries {

// Keeps the current filter and its output between runs, so that plots can change without designing
// or filtering again.
class TfilterForm : public Analysis<DataRows> {
public:
    TfilterForm();

private:
    // The order counts: comparisons in the window separate the responses, the impulse and the data
    // views by it.
    enum class Plot { LinearResponse, LogResponse, Impulse, Filtered, Both };

    std::optional<DataRows> read() override {
        return getspacedvalues("One column not selected", {3, "At least 3 values must be given"});
    }
    void compute() override;
    void apply();
    void columnsplot();
    void plotResponse(grcontext &g);
    void plotImpulse(grcontext &g);
    void plotData(grcontext &g);

    GraphView *graph;
    ResultGrid *grid;
    Choice<FilterType> *filtertypeCombo;
    QDoubleSpinBox *fromSpin, *toSpin, *transSpin;
    QSpinBox *tapsSpin;
    Choice<Plot> *plotCombo;
    QCheckBox *flipCheck;

    // Replaced by each finished design; apply refuses to use it when it is marked as failed.
    FirFilter filter;
    num::TarrayD vecout; // empty until this filter is applied
};

} // namespace timeseries
