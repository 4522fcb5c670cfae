// The window of Plot > Graph.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

// The widgets are its only state besides the columns it has read; columnsplot and addseries ask
// them for their values at each drawing.
class TgraphForm : public PlotWindow<Tcolumns> {
public:
    TgraphForm();

private:
    std::optional<Tcolumns> read() override;
    void columnsplot(grcontext &g) override;
    void addseries(grcontext &g, int c) const;

    enum PlotStyle { Line, Points, LineAndPoints, Barchart, Steps, Stems };
    Choice<PlotStyle> *typeComboBox;
    QCheckBox *flipCheck, *logCheck, *avgCheck, *xlabelsCheck;
};

} // namespace plots
