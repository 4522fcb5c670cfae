// The window of Plot > Normal probability plot.
#pragma once

#include "windows/plotwindow.h"

class TnormprobForm : public PlotWindow<Tcolumns> {
public:
    TnormprobForm();

private:
    std::optional<Tcolumns> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    QString addcolumn(grcontext &g, int c); // gives its correlation coefficient
    void copy() override;

    TextView *correlations;
    ResultGrid *numbers;
};
