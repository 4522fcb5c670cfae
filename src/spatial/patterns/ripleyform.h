// The window of Geometry > Point pattern analysis (2D) > Ripley's K.
#pragma once

#include "spatial/patterns/ripley.h"
#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

class TripleyForm : public Analysis<DataRows> {
public:
    TripleyForm();

private:
    enum class Curve { K, L, Excess };

    std::optional<DataRows> read() override { return getpointswitharea(); }
    void takeNewData() override;
    void compute() override;
    void columnsplot();
    void addcurve(grcontext &g, Argb color, num::TarrayD values) const;
    void filltable();

    RipleyK ripley;
    double area = 0; // the last usable one

    GraphView *graph;
    ResultGrid *numbers;
    Choice<bool> *pointsCombo;
    Choice<Curve> *curveCombo;
    QCheckBox *confCheck;
    NumberField *areaEdit;
};

} // namespace spatial
