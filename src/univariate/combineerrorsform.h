// The window of Univariate > Combine errors.
#pragma once

#include "windows/plotwindow.h"
#include "windows/shared/bincontrols.h"

#include <QLabel>

namespace univariate {

class TcombineerrorsForm : public PlotWindow<Tmyarray> {
public:
    TcombineerrorsForm();

private:
    std::optional<Tmyarray> read() override;
    // Computes the estimates, sets both labels and fits the bins, so it must run before
    // columnsplot.
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;
    void copy() override;

    QCheckBox *flipCheck;
    // Made in the constructor; its range also bounds the curve in columnsplot.
    std::unique_ptr<BinControls> bins;
    QLabel *meanLabel, *stdLabel;
};

} // namespace univariate
