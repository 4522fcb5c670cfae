// The window of Timeseries > ARMA.
#pragma once

#include "timeseries/arma/arma.h"
#include "timeseries/seriestab.h"
#include "windows/selecteddata.h"

namespace timeseries {

// The inputs are one column and the settings in the widgets; the methods that show something take
// their numbers from result.
class TarmaForm : public Analysis<DataRows> {
public:
    TarmaForm();

private:
    std::optional<DataRows> read() override;
    void takeNewData() override;
    void compute() override;
    void fillLabels();
    void filltables();
    void columnsplot();

    GraphView *graph;
    ResultGrid *residualGrid, *coefficientGrid, *optimizationGrid;
    QSpinBox *pSpin, *qSpin;
    CountField *firstNedit, *lastNEdit;
    Radios<InterventionShape> *shapeRadios;
    QCheckBox *dataCheck, *residualCheck, *interventCheck;
    QLabel *lhoodLabel, *akaLabel, *magLabel, *errLabel, *deltaLabel, *equationLabel;
    // Replaced as a whole when a computation is done; until the first one its arrays are empty and
    // its intervention values missing.
    ArmaAnalysis result;
};

} // namespace timeseries
