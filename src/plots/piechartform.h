// The window of Plot > Pie chart.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

// namesFont is the font and size for which the names were last laid out; the window rebuilds
// itself when the graph is drawn with others.
class TpiechartForm : public PlotWindow<Tcolumns> {
public:
    TpiechartForm();

private:
    std::optional<Tcolumns> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    QCheckBox *rowlabelsCheck, *doughCheck, *explodeCheck;
    Choice<int> *explodeCombo;
    std::pair<QString, double> namesFont;
};

} // namespace plots
