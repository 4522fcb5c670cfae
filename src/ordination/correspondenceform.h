// The window of Multivariate > Ordination > Correspondence (CA).
#pragma once

#include "ordination/correspondence.h"
#include "windows/shared/scattertab.h"

namespace ordination {

class TcorrespondForm : public Analysis<Tmyarray> {
public:
    TcorrespondForm();

private:
    enum class Side { Rows, Columns };

    std::optional<Tmyarray> read() override;
    void compute() override;

    num::TarrayD scales(Side side) const;
    void fillsummary();
    void columnsplot();
    void fillgrid();

    Correspondence found;

    ResultGrid *summaryGrid, *rowGrid, *columnGrid;
    ScatterTab scatter;
    Choice<Side> *scaleCombo; // which side has principal coordinates
    QCheckBox *columnsCheck, *labelsCheck;
};

} // namespace ordination
