#pragma once

#include "morphometrics/landmarkscene.h"
#include "morphometrics/shaperegressionwindow.h"

class Tlandlinreg3DForm : public ShapeRegressionWindow {
public:
    Tlandlinreg3DForm() : ShapeRegressionWindow(3), scene(addScene()) {}

private:
    void drawshape() override { plotLandmarks(scene->change(), meanshape(), predictedshape(score())); }

    SceneView *scene;
};
