// The window of Geometry > Elliptic Fourier (2D outlines) > EFA coefficients.
#pragma once

#include "morphometrics/outlines/ellipticfourier.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace morphometrics {

class TefacoeffForm : public Analysis<Tmyarray> {
public:
    TefacoeffForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void filltable();
    void drawshape();

    OutlineCoefficients found;

    ResultGrid *coeffGrid;
    GraphView *graph;
    QCheckBox *rotCheck;
    Choice<int> *shapeCombo;
    QSpinBox *modesSpin;
};

} // namespace morphometrics
