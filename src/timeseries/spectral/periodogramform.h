// The window of Timeseries > Spectral analysis > Simple periodogram.
#pragma once

#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"
#include "timeseries/spectral/periodogram.h"

namespace timeseries {

// Has no member for the periodogram: graph and table receive it by reference while the
// calculation's result is being shown.
class TspectralForm : public Analysis<TimeSeries> {
public:
    TspectralForm();

private:
    std::optional<TimeSeries> read() override { return gettimeseries(); }
    void compute() override;
    void columnsplot(const LombPeriodogram &result);
    void fillgrid(const LombPeriodogram &result);

    GraphView *graph;
    ResultGrid *grid;
    QLabel *fLabel, *powLabel, *pLabel, *Label001, *Label005;
};

} // namespace timeseries
