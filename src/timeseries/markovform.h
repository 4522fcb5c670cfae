// The window of Timeseries > Markov chain.
#pragma once

#include "timeseries/markov.h"
#include "timeseries/seriestab.h"
#include "windows/selecteddata.h"

namespace timeseries {

// Keeps the latest chain beside its widgets, so that fillgrid() can show any of its matrices
// later. Table is a pointer to a matrix member of MarkovChain, which the combo box yields
// directly.
class TmarkovForm : public Analysis<std::vector<num::TarrayD>> {
public:
    TmarkovForm();

private:
    using Table = num::TarrayDD MarkovChain::*;

    std::optional<std::vector<num::TarrayD>> read() override;
    void compute() override;
    void fillgrid();

    ResultGrid *grid;
    Choice<Table> *matrixCombo;
    QCheckBox *embedCheck;
    QLabel *chi2Label, *pLabel;
    MarkovChain chain;
};

} // namespace timeseries
