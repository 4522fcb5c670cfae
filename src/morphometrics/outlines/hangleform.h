// The window of Geometry > Hangle Fourier (2D outlines) > Hangle coefficients.
#pragma once

#include "morphometrics/outlines/hangle.h"
#include "windows/analysiswindow.h"

namespace morphometrics {

class ThangleForm : public Analysis<std::vector<NamedOutline>> {
public:
    ThangleForm();

private:
    using Outlines = std::vector<NamedOutline>;

    std::optional<Outlines> read() override;
    void compute() override;
    QStringList rownames() const;
    void filltable();
    void drawshape();

    std::vector<Spectrum> spectra;

    ResultGrid *coeffGrid;
    GraphView *graph;
    Choice<int> *smoothCombo, *shapeCombo;
    Choice<Start> *startCombo;
    QSpinBox *modeSpin;
};

} // namespace morphometrics
