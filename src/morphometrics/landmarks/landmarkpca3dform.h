// The window of Geometry > Landmarks (3D) > PCA (relative warps).
#pragma once

#include "morphometrics/shapecomponentwindow.h"

class TlandPCA3DForm : public WarpsWindow {
public:
    TlandPCA3DForm();

private:
    void columnsplot2() override;

    SceneView *scene;
};
