// The window of Model > Linear > Multivariate multiple (m indep., n dep.).
#pragma once

#include "models/linear/multipleregression.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

struct RegressionVariables : Tmyarray {
    int depn = 1; // the first columns are the dependent variables
};

class TlinmultimultiForm : public Analysis<RegressionVariables> {
public:
    TlinmultimultiForm();

private:
    std::optional<RegressionVariables> read() override;
    void compute() override;
    void fillOverall(const num::WilksTest &test);
    void fillGrid(const MultipleRegression &regression);

    ResultGrid *grid;
    QLabel *lambdaLabel, *FLabel, *df1Label, *df2Label, *pregLabel;
};

} // namespace models
