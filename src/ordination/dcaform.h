// The window of Multivariate > Ordination > Detrended correspondence (DCA).
#pragma once

#include "ordination/axistable.h"
#include "ordination/dca.h"
#include "windows/shared/scattertab.h"

namespace ordination {

class TdetrendForm : public Analysis<Tmyarray> {
public:
    TdetrendForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    void columnsplot();
    void fillgrid();

    // Set when an analysis finishes and read by both columnsplot and fillgrid, so redrawing needs
    // no new run.
    DetrendedCorrespondence found;

    ScatterTab scatter;
    QCheckBox *detrendCheck, *axisCheck, *rowsCheck, *columnsCheck, *labelsCheck;
    QSpinBox *MKSpin;
    // Shows four eigenvalues, one more than the axes in the score grids.
    AxisTable *eigenvalueTable;
    ResultGrid *rowGrid, *columnGrid;
};

} // namespace ordination
