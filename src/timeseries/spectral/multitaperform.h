// The window of Timeseries > Spectral analysis > Multitaper.
#pragma once

#include "timeseries/seriesreader.h"
#include "timeseries/seriestab.h"
#include "timeseries/spectral/multitaperspectrum.h"

namespace timeseries {

// Holds the last analysis for redrawing, together with the boxes that choose its curves.
class TmultitaperForm : public Analysis<DataRows> {
public:
    TmultitaperForm();

private:
    std::optional<DataRows> read() override {
        // Two values suffice here because the limit depends on the tapers: multitaperAnalysis()
        // fails for a series with fewer values than tapers.
        return getevenseries("One column must be selected", {2, "More than one value must be given"});
    }
    void compute() override;
    void showSpectra();
    void showDiagnostics();
    void columnsplot();

    GraphView *graph;
    ResultGrid *grid;
    Radios<int> *taperRadios;
    QCheckBox *multitaperCheck, *simpleCheck, *smoothCheck, *FvaluesCheck, *dofCheck;
    MultitaperAnalysis result;
};

} // namespace timeseries
