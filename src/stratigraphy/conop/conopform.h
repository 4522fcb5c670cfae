// The window of Stratigraphy > Constrained optimization.
#pragma once

#include "document/handover.h"
#include "stratigraphy/conop/annealing.h"
#include "windows/analysiswindow.h"

namespace stratigraphy::conop {

class TconopForm : public Analysis<Tmyarray> {
public:
    TconopForm();

private:
    std::optional<Tmyarray> read() override;
    void takeNewData() override;
    void compute() override;
    void optimplot();
    void fillrangegrid();
    void sectionsplot();
    QStringList taxonNames() const;

    CountField *coolstepsEdit, *trialsEdit;
    NumberField *tempEdit, *coolEdit;
    Radios<bool> *randomRadio;
    QLabel *tempLabel, *penaltyLabel;
    GraphView *historyGraph, *sectionGraph;
    ResultGrid *rangeGrid;
    Choice<int> *sectionCombo;
    Result result;
};

} // namespace stratigraphy::conop
