// The window of Geometry > Landmarks (2D) > Linear regression, 1 indep.
#pragma once

#include "morphometrics/landmarks/deformationplot.h"
#include "morphometrics/landmarks/shaperegressionwindow.h"

namespace morphometrics {

class TlandlinregForm : public ShapeRegressionWindow {
public:
    TlandlinregForm();

private:
    void startshape() override { deformation.startAround(meanshape()); }
    void columnsplot2() override;

    DeformationPlot deformation;
};

} // namespace morphometrics
