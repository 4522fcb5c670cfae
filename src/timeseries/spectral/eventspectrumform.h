// The window of Timeseries > Spectral analysis > Point events spectrum.
#pragma once

#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"
#include "timeseries/spectral/eventspectrum.h"

namespace timeseries {

// Keeps the last spectrum, so that a tick can change the graph without new simulations.
class TpointspectrumForm : public Analysis<num::TarrayD> {
public:
    TpointspectrumForm();

private:
    std::optional<num::TarrayD> read() override {
        // With 3 events the mean interval would be half the span, more than the third at which the
        // trial periods end.
        return geteventtimes("One column of event times must be selected",
                             {4, "At least 4 event times required"});
    }
    void compute() override;
    void columnsplot();

    GraphView *graph;
    ResultGrid *grid;
    Radios<int> *gammaRadios;
    QCheckBox *wrapCheck, *sigCheck, *phaseCheck;
    EventSpectrum result;
};

} // namespace timeseries
