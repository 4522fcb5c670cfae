// The window of Multivariate > Ordination > Factor analysis (CABFAC).
#pragma once

#include "ordination/calibration/cabfac.h"
#include "windows/shared/scattertab.h"

namespace ordination {

struct FactorSamples : Tmyarray {
    num::TarrayD env; // the first column, if it is environmental
    num::TarrayDD species;
    QStringList speciesNames;
};

class TcabfacForm : public Analysis<FactorSamples> {
public:
    TcabfacForm();

private:
    void addReconstruction(const Condition &calibrated);
    std::optional<FactorSamples> read() override;
    void compute() override;
    void validate();
    void save();

    num::TarrayDD speciesScores() const;
    void showModel();
    void fillsummary();
    void columnsplot1();
    void columnsplot2();
    void columnsplot3(const num::TarrayD &reconstructed);

    FactorModel model;

    ResultGrid *summaryGrid, *factorsGrid, *scoresGrid, *reconGrid;
    QSpinBox *factorsSpin;
    ScatterTab scatter, reconstruction;
    GraphView *scoreGraph;
    Choice<int> *compoCombo;
    Choice<std::optional<int>> *crossvalCombo; // the folds
    QLabel *r2Label;
};

} // namespace ordination
