// The window of Geometry > Landmarks (3D) > PCA (relative warps).
#pragma once

#include "morphometrics/shapecomponentwindow.h"

namespace morphometrics {

class TlandPCA3DForm : public WarpsWindow {
public:
    TlandPCA3DForm();

private:
    void columnsplot2() override;

    SceneView *scene;
};

} // namespace morphometrics
