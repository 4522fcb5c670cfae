// The window of Model > LOESS smoothing.
#pragma once

#include "models/smoothing/loess.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

class TloessForm : public Analysis<DataRows> {
public:
    TloessForm();

private:
    std::optional<DataRows> read() override; // sorted by x
    void compute() override;
    void fillgrid();
    void columnsplot();

    num::TarrayD ys;
    Band band;

    GraphView *graph;
    ResultGrid *grid;
    NumberField *smoothEdit;
    QCheckBox *bootCheck, *pointsCheck, *labelsCheck, *flipCheck;
};

} // namespace models
