// The window of Model > Mixture analysis.
#pragma once

#include "models/mixture.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"
#include "windows/shared/bincontrols.h"

namespace models {

// Holds the latest fit together with the controls and displays, so that a redraw needs no new
// computation.
class TmixtureForm : public Analysis<DataRows> {
public:
    TmixtureForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    void fillgroups();
    void fillassignments();
    void columnsplot();

    // Without groups until a computation succeeds, and again after one that fails with a notice.
    MixtureFit fit;

    GraphView *graph;
    ResultGrid *groupGrid, *assignmentGrid;
    Choice<MixtureModel> *modelCombo;
    QSpinBox *groupSpin;
    // Optional so that it can be built within the constructor, after the controls before it.
    std::optional<BinControls> bins;
    QCheckBox *kdeCheck, *flipCheck;
    QLabel *lhoodLabel, *akaLabel;
};

} // namespace models
