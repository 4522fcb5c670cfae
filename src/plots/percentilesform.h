// The window of Plot > Percentiles.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

// The curves and the grid are filled together in columnsplot, so the two pages show the same
// percentiles for the chosen method.
class TpercentilesForm : public PlotWindow<Samples> {
public:
    TpercentilesForm();

private:
    std::optional<Samples> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    QRadioButton *roundingRadio, *interpolRadio;
    QCheckBox *flipCheck;
    ResultGrid *numbers;
};

} // namespace plots
