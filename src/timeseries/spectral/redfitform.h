// The window of Timeseries > Spectral analysis > REDFIT.
#pragma once

#include "timeseries/seriestab.h"
#include "timeseries/spectral/redfit.h"

namespace timeseries {

// Holds the controls and the last Redfit, which compute() replaces and takeNewData() empties; the
// drawing and filling methods read it.
class TredfitForm : public Analysis<TimeSeries> {
public:
    TredfitForm();

private:
    void addSignificanceLines();

    std::optional<TimeSeries> read() override;
    void takeNewData() override;
    void compute() override;
    void fillLabels();
    void columnsplot();
    void fillgrid();

    GraphView *graph;
    ResultGrid *grid;
    Choice<WosaWindow> *winCombo;
    QSpinBox *ofacSpinBox, *segSpinBox;
    QCheckBox *monteCheck, *AR1Check;
    // In the order of Redfit::chi2 and Redfit::ci, whose entries are found by the index of the
    // box.
    QList<QCheckBox *> chiChecks, mcChecks;
    QLabel *tauLabel, *bwLabel, *alLabel, *runsLabel, *runsintLabel;
    Redfit result;
};

} // namespace timeseries
