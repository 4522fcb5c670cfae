// The window of Model > Polynomial.
#pragma once

#include "models/curves/polynomialfit.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

// The fit is kept as a member so that fillstatistics() and columnsplot(), which take no arguments
// and return nothing, can share it. read() hands over the rows as DataRows.
class TpolynomialForm : public Analysis<DataRows> {
public:
    TpolynomialForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    void fillstatistics();
    void columnsplot();

    PolynomialFit fit;

    GraphView *graph;
    TextView *statText;
    ResultGrid *grid;
    QSpinBox *orderSpin;
    QCheckBox *flipCheck, *labelsCheck;
    QLabel *chi2Label, *aiccLabel, *r2Label, *FLabel, *pLabel;
};

} // namespace models
