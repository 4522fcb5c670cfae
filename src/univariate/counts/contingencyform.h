// The window of Univariate > Contingency table (chi^2 etc.).
#pragma once

#include "univariate/counts/contingency.h"
#include "univariate/counts/fisherexact.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TcontingencyForm : public Analysis<Tmyarray> {
public:
    TcontingencyForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void addExactTest(const ChiSquareTest &test);
    QString testsText(const ChiSquareTest &test) const;
    void filltable();

    TextView *contingency_HTMLText;
    CountField *permEdit;
    QCheckBox *expectedCheck;
    ResultGrid *residualGrid;
    Choice<ResidualKind> *residCombo;
    std::optional<FisherExact> exact; // made once for each table
};

} // namespace univariate
