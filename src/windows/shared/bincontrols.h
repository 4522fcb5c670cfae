// The options "Bins:", "Start:" and "End:" of a histogram. A text that is no number leaves its edge as it
// was.
#pragma once

#include "graphics/charts/histogram.h"
#include "windows/optionswindow.h"

class BinControls {
public:
    BinControls(
        OptionsWindow &window, const Effect &redraw, const Condition &enabled = [] { return true; });
    BinControls(const BinControls &) = delete;

    // Takes the range of the values and their default number of bins. Fewer digits change only what is shown.
    void fit(num::Values values, int digits = 15);
    void clear();

    double start() const { return startbin; }
    double end() const { return endbin; }

    // Adds the histogram of the values in these bins, and gives the area of a curve fitted to them.
    double addhistogram(grcontext &g, num::Values values, HistogramOptions options = {}) const;

private:
    QSpinBox *binsSpin;
    NumberField *startEdit, *endEdit;
    double startbin = 0, endbin = 0;
};
