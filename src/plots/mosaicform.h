// The window of Plot > Mosaic plot.
#pragma once

#include "plots/mosaic.h"
#include "windows/plotwindow.h"

namespace plots {

// Its data is the finished mosaic, not the selected table, so columnsplot can draw with other
// options without repeating the checks or the grouping.
class TmosaicForm : public PlotWindow<Mosaic> {
public:
    TmosaicForm();

private:
    std::optional<Mosaic> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    ValueSlider *spacingTrack;
    QRadioButton *noneRadio, *givenRadio, *percentRadio;
    QCheckBox *hidezeroCheck;
};

} // namespace plots
