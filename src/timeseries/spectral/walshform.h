// The window of Timeseries > Spectral analysis > Walsh transform.
#pragma once

#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"

namespace timeseries {

class TwalshForm : public Analysis<DataRows> {
public:
    TwalshForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;

    GraphView *graph;
    ResultGrid *grid;
    QLabel *fLabel, *powLabel;
};

} // namespace timeseries
