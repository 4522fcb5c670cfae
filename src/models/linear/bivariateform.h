// The window of Model > Linear > Bivariate.
#pragma once

#include "models/linear/linefits.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

struct LinePairs {
    std::vector<DataRows> pairs;
    QStringList names;
    bool single = false; // one column against its positions
};

class TlinmodForm : public Analysis<LinePairs> {
public:
    TlinmodForm();

private:
    void addPlotPage();
    void addResidualPlotPage();
    Choice<int> *pairChoice(void (TlinmodForm::*show)());

    std::optional<LinePairs> read() override;
    void compute() override;
    void showfits();
    void fillstats();
    void fillresidualstats();
    void fillresiduals();
    void columnsplot();
    void columnsplot2();

    bool several() const { return data().pairs.size() > 1; }
    const LineFit &fit(int k) const { return fits->at(std::size_t(k - 1)); }
    const DataRows &pair(int k) const { return data().pairs.at(std::size_t(k - 1)); }

    std::shared_ptr<const std::vector<LineFit>> fits;
    LineOptions fitted;

    GraphView *graph, *residualGraph;
    TextView *statText, *residualText, *compareText;
    ResultGrid *residualGrid;
    Radios<LineMethod> *methodGroup;
    Radios<bool> *histogramGroup;
    Choice<int> *pairCombo, *pairCombo2, *pairCombo3;
    QCheckBox *zeroCheck, *loglogCheck, *confidenceCheck, *labelsCheck, *normalCheck, *kernelCheck,
        *labelsCheck2;
    QLabel *slopeLabel, *intLabel;
};

} // namespace models
