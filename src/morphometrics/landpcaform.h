#pragma once

#include "morphometrics/deformationplot.h"
#include "morphometrics/shapecomponentwindow.h"

class TlandpcaForm : public WarpsWindow {
public:
    TlandpcaForm();

private:
    void startshape() override;
    void drawshape() override;

    DeformationPlot deformation;
    QCheckBox *vectorCheck;
};
