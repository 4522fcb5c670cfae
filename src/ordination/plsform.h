// The window of Multivariate > Ordination > Partial Least Squares (PLS).
#pragma once

#include "ordination/pls.h"
#include "ordination/selectedtable.h"
#include "windows/shared/scattertab.h"

namespace ordination {

// Shows a two-block partial least squares analysis of a table split by the user. read() yields the
// table with the size of its first block, compute() fills `found`, and the other private methods
// display it. The block choices index the arrays of scores and loadings directly, so their values
// must stay 0 and 1.
class TplsForm : public Analysis<SplitTable> {
public:
    TplsForm();

private:
    std::optional<SplitTable> read() override;
    void takeNewData() override;
    void compute() override;

    void fillsummary();
    void fillscores();
    void filloadings();
    void columnsplot();
    void columnsplot2();

    PartialLeastSquares found;

    ResultGrid *summaryGrid, *scoreGrid, *loadingsGrid;
    Choice<bool> *matrixCombo; // correlation
    CountField *permutEdit;
    QLabel *sqcovarLabel;
    ScatterTab scatter;
    Choice<int> *xblockCombo, *yblockCombo, *axisCombo; // blocks count from 0
    Radios<int> *blockRadios;
    GraphView *loadingsGraph;
};

} // namespace ordination
