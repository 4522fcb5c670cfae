// The window of Plot > Histogram.
#pragma once

#include "windows/plotwindow.h"
#include "windows/shared/bincontrols.h"

namespace plots {

// Owns the bin controls, which startgraph fits to the data and columnsplot then draws with, so the
// two must work on the same object.
class ThistogramForm : public PlotWindow<Samples> {
public:
    ThistogramForm();

private:
    std::optional<Samples> read() override;
    void startgraph(grcontext &g) override;
    void columnsplot(grcontext &g) override;

    QCheckBox *flipCheck, *normalCheck, *kernelCheck;
    std::unique_ptr<BinControls> bins;
};

} // namespace plots
