// The window of Multivariate > Ordination > Principal components (PCA).
#pragma once

#include "windows/shared/componentwindow.h"

namespace ordination {

// Adds a choice of matrix and two pages of loadings to the common window for component analyses.
// The base class holds the results, reached through components(); this class keeps just pointers
// to its own controls.
class TpcaForm : public ComponentWindow {
public:
    TpcaForm();

private:
    std::optional<Tmyarray> read() override { return readvariables(); }
    void compute() override;
    void showowntabs() override;
    QString unequalWeights() const;

    const num::TarrayDD &loadings() const;
    void columnsplot2();
    void filloadtable();

    Choice<bool> *matrixCombo; // correlation
    Choice<int> *compoCombo;
    QRadioButton *coeffRadio, *corrRadio;
    GraphView *loadingsGraph;
    ResultGrid *loadingsGrid;
};

} // namespace ordination
