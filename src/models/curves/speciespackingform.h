// The window of Model > Species packing (Gaussian).
#pragma once

#include "models/curves/curvefit.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace models {

class TspeciespackForm : public Analysis<Tmyarray> {
public:
    TspeciespackForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void filltable();
    void columnsplot();

    num::Vector<std::optional<CurveFit>> responses; // of each taxon

    GraphView *graph;
    ResultGrid *grid;
    Choice<int> *taxaCombo; // 0 for all
    QCheckBox *flipCheck;
};

} // namespace models
