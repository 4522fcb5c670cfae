// The tab "Residuals" of the one-way analysis of variance.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/shared/bincontrols.h"

#include <QLabel>

namespace univariate {

class ResidualTab {
public:
    explicit ResidualTab(AnalysisWindow &window);

    void show(num::TarrayD residuals, num::TarrayD groupMeans); // of each value; none without an analysis

private:
    enum class Plot { probability, againstMeans, histogram };

    void columnsplot();

    GraphView *graph;
    Choice<Plot> *plot;
    QCheckBox *flipCheck, *normalCheck, *kernelCheck;
    std::unique_ptr<BinControls> bins;
    QLabel *WLabel, *pLabel;
    num::TarrayD values, sorted, means;
};

} // namespace univariate
