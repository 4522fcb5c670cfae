// The window of Multivariate > Ordination > Discriminant analysis (LDA).
#pragma once

#include "ordination/axistable.h"
#include "ordination/discriminant.h"
#include "windows/shared/scattertab.h"

namespace ordination {

struct Specimens : Tmyarray {
    num::TarrayI unknowns; // how many cells of each were unknown; empty when none was
};

class TdiscrimForm : public Analysis<Specimens> {
public:
    TdiscrimForm();

private:
    std::optional<Specimens> read() override;
    void compute() override;
    void showResults(Discriminants &&result);

    bool hasTwoGroups() const { return data().numgroups1 == 2; }
    num::TarrayD firstScores(std::initializer_list<int> groups) const;
    void columnsplot();
    void plothistograms();
    void fillclasstable();
    void fillconfustable();

    Discriminants found;

    ScatterTab scatter;
    QCheckBox *biplotCheck, *jackCheck;
    QSpinBox *binsSpin;
    AxisTable *eigenvalueTable;
    ResultGrid *scoreGrid, *loadingsGrid, *classGrid, *confusionGrid;
    QLabel *percLabel;
};

} // namespace ordination
