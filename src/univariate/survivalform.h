// The window of Univariate > Survival analysis.
#pragma once

#include "univariate/survival.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TsurvivalForm : public Analysis<num::Vector<DataRows>> {
public:
    TsurvivalForm();

private:
    using Groups = num::Vector<DataRows>; // times and codes

    // Each group takes two columns, x for the times and y for the codes.
    std::optional<Groups> read() override;
    void compute() override;
    void columnsplot();
    void fillgrid();
    void filltests();

    GraphView *graph;
    QCheckBox *censorCheck;
    ResultGrid *table;
    TextView *survival_HTMLText;
    // Kept so that columnsplot can draw again, with or without censoring marks, without a new
    // computation.
    SurvivalAnalysis analysis;
};

} // namespace univariate
