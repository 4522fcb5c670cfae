// The window of Model > Abundance distribution.
#pragma once

#include "models/abundance.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

// Keeps the last fit together with its model and redraws from them; the model box only says what
// to compute next.
class TabundanceForm : public Analysis<DataRows> {
public:
    TabundanceForm();

private:
    std::optional<DataRows> read() override; // the species that occur, the commonest first
    void takeNewData() override;
    void compute() override;
    void setlabels();
    void showfit();
    void columnsplot();

    bool byOctave() const { return fitted == AbundanceModel::logNormal; }
    bool logarithmic() const { return logCheck->isChecked() && !byOctave(); }
    num::TarrayD onScale(const num::TarrayD &values) const;

    // The model that `fit` came from, not necessarily the one now chosen. It decides between ranks
    // and octaves.
    AbundanceModel fitted{};
    AbundanceFit fit;

    GraphView *graph;
    ResultGrid *abundGrid;
    Choice<AbundanceModel> *modelCombo;
    QCheckBox *logCheck;
    // Each label with the model whose parameter it shows, in the order of
    // `AbundanceFit::parameters`.
    std::vector<std::pair<AbundanceModel, QLabel *>> parameterLabels;
    QLabel *chi2Label, *pLabel;
};

} // namespace models
