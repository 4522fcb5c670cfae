// The tab "Graph of means" of the two-way analyses of variance.
#pragma once

#include "document/handover.h"
#include "univariate/anova/twoway.h"
#include "windows/analysiswindow.h"

namespace univariate {

// The one column of known values, by the levels of the first two group columns.
TwoFactorData twoFactorData(const Tmyarray &arr);

class MeansTab {
public:
    explicit MeansTab(AnalysisWindow &window);

    void show(const Tmyarray &arr);

private:
    void columnsplot();

    GraphView *graph;
    Radios<bool> *alongA;
    QCheckBox *flipCheck;
    QStringList namesOfA, namesOfB;
    num::Vector<DesignCell> cells;
};

} // namespace univariate
