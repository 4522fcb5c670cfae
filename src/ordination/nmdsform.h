// The window of Multivariate > Ordination > Non-metric MDS.
#pragma once

#include "numerics/distances/similarity.h"
#include "ordination/nmds.h"
#include "ordination/selectedtable.h"
#include "windows/shared/scattertab.h"

namespace ordination {

class TnmdsForm : public Analysis<Tmyarray> {
public:
    TnmdsForm();

private:
    struct Result : NonMetricScaling {
        num::TarrayDD envcorr; // a row for each environmental variable
    };

    std::optional<Tmyarray> read() override { return gettable(2, 2); }
    void takeNewData() override;
    void compute() override;

    bool isSpatial() const { return found.scores.columns() == 3; }
    void plotplot();
    void plotshepard();
    void fillscores();

    Result found;

    ScatterTab scatter;
    Choice<num::SimilarityIndex> *corrCombo;
    Radios<int> *dimensionRadios, *axesRadios; // the latter give the first of the two
    CountField *envirEdit;
    ResultGrid *scoreGrid;
    Choice<bool> *dataCombo; // the environmental variables
    GraphView *shepardGraph;
    QLabel *stressLabel;
    num::Vector<QLabel *> r2Labels;
};

} // namespace ordination
