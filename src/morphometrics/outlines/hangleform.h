// The window of Geometry > Hangle Fourier (2D outlines) > Hangle coefficients.
#pragma once

#include "morphometrics/outlines/hangle.h"
#include "windows/analysiswindow.h"

class ThangleForm : public Analysis<std::vector<hangle::NamedOutline>> {
public:
    ThangleForm();

private:
    using Outlines = std::vector<hangle::NamedOutline>;

    std::optional<Outlines> read() override;
    void compute() override;
    QStringList rownames() const;
    void filltable();
    void drawshape();

    std::vector<hangle::Spectrum> spectra;

    ResultGrid *coeffGrid;
    GraphView *graph;
    Choice<int> *smoothCombo, *shapeCombo;
    Choice<hangle::Start> *startCombo;
    QSpinBox *modeSpin;
};
