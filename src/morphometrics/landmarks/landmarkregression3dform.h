// The window of Geometry > Landmarks (3D) > Linear regression, 1 indep.
#pragma once

#include "morphometrics/landmarks/landmarkscene.h"
#include "morphometrics/landmarks/shaperegressionwindow.h"

namespace morphometrics {

class Tlandlinreg3DForm : public ShapeRegressionWindow {
public:
    Tlandlinreg3DForm() : ShapeRegressionWindow(3), scene(addScene()) {}

private:
    void columnsplot2() override { plotpoints(scene->change(), meanshape(), predictedshape(score())); }

    SceneView *scene;
};

} // namespace morphometrics
