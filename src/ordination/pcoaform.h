// The window of Multivariate > Ordination > Principal coordinates (PCoA).
#pragma once

#include "numerics/distances/similarity.h"
#include "ordination/pcoa.h"
#include "windows/shared/scattertab.h"

namespace ordination {

// Lets the user choose index, exponent and scaling for principal coordinates. `found` holds the
// last result; the fill and plot methods read it and must run after it is set. The scaling is
// applied on display and never stored.
class TpcoForm : public Analysis<Tmyarray> {
public:
    TpcoForm();

private:
    std::optional<Tmyarray> read() override;
    void takeNewData() override;
    void compute() override;

    num::TarrayD scales() const;
    void fillsummary();
    void columnsplot();
    void fillscores();

    PrincipalCoordinates found;

    ResultGrid *summaryGrid, *scoreGrid;
    Choice<num::SimilarityIndex> *corrCombo;
    Choice<int> *exponentCombo;
    ScatterTab scatter;
    QCheckBox *scaleCheck;
};

} // namespace ordination
