// The window of Plot > Normal probability plot.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

class TnormprobForm : public PlotWindow<Tcolumns> {
public:
    TnormprobForm();

private:
    std::optional<Tcolumns> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    // Gives its correlation coefficient, and adds what is plotted to the table.
    QString addcolumn(grcontext &g, int c, std::vector<num::TarrayD> &table);
    void copy() override;

    TextView *correlations;
    ResultGrid *numbers;
};

} // namespace plots
