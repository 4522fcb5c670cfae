#pragma once

#include "windows/plotwindow.h"

class ThistogramForm : public PlotWindow<Samples> {
public:
    ThistogramForm();

private:
    std::optional<Samples> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    void setedge(double &edge, const QLineEdit *edit);

    QCheckBox *flipCheck, *normalCheck, *kernelCheck;
    QSpinBox *binsSpin;
    QLineEdit *startEdit, *endEdit;
    double startbin = 0, endbin = 0; // of the first and the last bin
};
