// The window of Plot > Stacked chart.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

class TstackedchartForm : public PlotWindow<Tmyarray> {
public:
    TstackedchartForm();

private:
    std::optional<Tmyarray> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    enum GraphStyle { Bars, Areas };
    Choice<GraphStyle> *typeComboBox;
    QCheckBox *flipCheck, *percCheck;
    QStringList titledcolumns;
};

} // namespace plots
