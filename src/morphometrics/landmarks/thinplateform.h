// The window of Geometry > Landmarks (2D) > Thin-plate splines.
#pragma once

#include "morphometrics/landmarks/deformationplot.h"
#include "windows/selecteddata.h"

namespace morphometrics {

class TlandTPSForm : public Analysis<Tmyarray> {
public:
    TlandTPSForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    void columnsplot();

    num::TarrayD meanshape;

    DeformationPlot deformation;
    Choice<int> *fromCombo, *toCombo; // rows; 0 for the mean shape
    QCheckBox *strainCheck, *vectorCheck, *extendxCheck, *extendyCheck;
};

} // namespace morphometrics
