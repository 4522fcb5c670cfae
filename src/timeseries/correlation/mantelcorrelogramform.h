// The window of Timeseries > Correlation > Mantel correlogram.
#pragma once

#include "timeseries/correlation/mantelcorrelogram.h"
#include "timeseries/seriestab.h"
#include "windows/selecteddata.h"

namespace timeseries {

// Holds the controls and views of the correlogram; results pass from compute to the redraw
// methods.
class TmantelcorrForm : public Analysis<Tmyarray> {
public:
    TmantelcorrForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void redrawcorr();
    void redrawspec(num::Values specy);
    void redrawarch(const PowerImage &image);

    GraphView *correlogram, *spectrum, *scalogram;
    ResultGrid *corrGrid, *specGrid;
    Choice<num::SimilarityIndex> *corrCombo;
    Choice<CorrelogramStyle> *plotCombo;
    // Kept so that a new plot style needs no new calculation; the spectrum and scalogram are drawn
    // from the result alone.
    num::TarrayD r;
};

} // namespace timeseries
