/*
 * Declares a window that reads columns and plots them, with a choice of four styles, four check
 * boxes and a set of row checks.
 */
#pragma once

#include "windows/plotwindow.h"

class TgraphXYForm : public PlotWindow<Tcolumns> {
public:
    TgraphXYForm();

private:
    std::optional<Tcolumns> read() override;
    void columnsplot(grcontext &g) override;
    void addpair(grcontext &g, int p, bool grouped) const;

    enum PlotStyle { Line, Points, LineAndPoints, VanKrevelen };
    Choice<PlotStyle> *typeComboBox;
    QCheckBox *flipCheck, *logCheck, *avgCheck, *columnCheck;
    RowChecks rows;
};
