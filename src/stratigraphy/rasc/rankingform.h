// The window of Stratigraphy > Ranking-Scaling.
#pragma once

#include "document/handover.h"
#include "stratigraphy/rasc/wellcorrelation.h"
#include "windows/analysiswindow.h"

namespace stratigraphy::rasc {

class TrankingForm : public Analysis<Tmyarray> {
public:
    TrankingForm();

private:
    std::optional<Tmyarray> read() override;
    void takeNewData() override;
    void compute() override;
    void showCounters(const Ranking &ranking);
    void fillranking(const Ranking &ranking);
    void fillscaling();
    void plotevdistrib();
    void plotscatter();
    void plotdendro();
    void plotvariance();
    QString eventName(int column) const { return data().colnames[column - 1]; }

    CountField *wellThreshold, *pairThreshold, *scalingThreshold;
    NumberField *tolerance;
    QLabel *rankingIterations, *scalingIterations, *cycles, *wellLabel, *eventLabel;
    ResultGrid *rankingGrid, *scalingGrid;
    GraphView *distribGraph, *scatterGraph, *dendroGraph, *varianceGraph;
    QCheckBox *labelCheck, *LOCCheck, *rankdepthCheck, *scaledoptseqCheck; // of the scattergram
    QCheckBox *rankdepthvarCheck, *scaledoptseqvarCheck;                   // of the variance plot
    QSpinBox *wellSpin, *varianceSpin;
    Scaling scaling;
};

} // namespace stratigraphy::rasc
