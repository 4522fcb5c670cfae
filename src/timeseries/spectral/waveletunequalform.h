// The window of Timeseries > Spectral analysis > Wavelets for unequal spacing.
#pragma once

#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"
#include "timeseries/spectral/weightedwavelet.h"

namespace timeseries {

// Has no settings that affect the calculation: the check box only redraws, and result is replaced
// as a whole after each run.
class TwaveletUnequalForm : public Analysis<DataRows> {
public:
    TwaveletUnequalForm();

private:
    std::optional<DataRows> read() override {
        auto pairs = getpairs("Two columns must be selected", "Columns must have equal number of data points",
                              {32, "At least 32 values must be given"});
        // The roles are shown only for a successful selection, since pairs is empty otherwise. The
        // first column is the time, whose name also labels the x axis.
        if (pairs) showRoles({"time", "value"}, pairs->colnames);
        return pairs;
    }
    void compute() override;
    void columnsplot();
    void fillgrid();

    GraphView *graph;
    ResultGrid *grid;
    QCheckBox *coiCheck;
    std::shared_ptr<const WeightedWavelet> result;
};

} // namespace timeseries
