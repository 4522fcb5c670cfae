// The window of Geometry > Landmarks (2D) > PCA (relative warps).
#pragma once

#include "morphometrics/landmarks/deformationplot.h"
#include "morphometrics/shapecomponentwindow.h"

namespace morphometrics {

class TlandpcaForm : public WarpsWindow {
public:
    TlandpcaForm();

private:
    void startshape() override;
    void columnsplot2() override;

    DeformationPlot deformation;
    QCheckBox *vectorCheck;
};

} // namespace morphometrics
