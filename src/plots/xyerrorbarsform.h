// The window of Plot > XY with error bars.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

class TgraphXYerrorForm : public PlotWindow<Tcolumns> {
public:
    TgraphXYerrorForm();

private:
    std::optional<Tcolumns> read() override;
    void columnsplot(grcontext &g) override;
    void addset(grcontext &g, int k) const;

    QRadioButton *lineRadioButton, *pointsRadioButton;
    QCheckBox *flipCheck;
    RowChecks rows;
};

} // namespace plots
