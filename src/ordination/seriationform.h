// The window of Multivariate > Ordination > Seriation.
#pragma once

#include "document/handover.h"
#include "ordination/seriation.h"
#include "windows/analysiswindow.h"
#include "windows/shared/presencetable.h"

namespace ordination {

// Keeps the last result beside the grid, since painting and saving need it after compute has
// returned.
class TseriationForm : public Analysis<Tmyarray> {
public:
    TseriationForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;

    void fillgrid(const Seriation &seriation);

    // Replaced as a whole by fillgrid; its cells count from 1, like the rows and columns of the
    // grid.
    PresenceTable presences;

    ResultGrid *seriGrid;
    Radios<bool> *constraintRadios;
    QLabel *critLabel, *meanLabel, *stdLabel, *zLabel, *pLabel;
};

} // namespace ordination
