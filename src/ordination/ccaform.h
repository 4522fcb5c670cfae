// The window of Multivariate > Ordination > Canonical correspondence (CCA).
#pragma once

#include "ordination/cca.h"
#include "ordination/selectedtable.h"
#include "windows/shared/scattertab.h"

namespace ordination {

// The form has no field for the permutation test, so fillgrid3 gets it as an argument. The score
// methods, the scatter plot and the other two grids take no result and rely on what the form
// holds.
class TccaForm : public Analysis<SplitTable> {
public:
    TccaForm();

private:
    std::optional<SplitTable> read() override;
    void compute() override;
    void permutation();

    num::TarrayDD speciesScores() const;
    num::TarrayDD siteScores() const;
    void scatplot();
    void fillgrid1(); // scores
    void fillgrid2(); // eigenvalues
    void fillgrid3(const CanonicalTest &test);

    CanonicalCorrespondence found;

    ScatterTab scatter;
    QCheckBox *scalingCheck, *dotCheck, *labelCheck, *triplotCheck;
    QDoubleSpinBox *triplotSpin;
    ResultGrid *scoreGrid, *eigenvalueGrid, *testGrid;
    QLabel *traceLabel, *tracepLabel;
    CountField *permEdit;
};

} // namespace ordination
