// What all windows with a 3D scene have beside it: the camera and the light.
#pragma once

#include "graphics/scene/sceneview.h"
#include "graphics/valueslider.h"

#include <optional>

class QDial;
class QLabel;

struct SceneSetup {
    SliderRange elevation{-20, 89, 20}, light{0, 180, 120};
    double azimuth = -90;
    double turn = 0;                  // the camera's azimuth when the dial shows 0
    std::optional<double> distance{}; // without one the user zooms: 10 down to 1
    double middle = 0.5;              // see Camera
};

class SceneControls : public QWidget {
public:
    SceneControls(SceneView &view, const SceneSetup &setup = {});

private:
    void setcamera();
    void setlight();

    SceneView &view;
    SceneSetup setup;
    QDial *AziDial;
    QLabel *aziLabel;
    ValueSlider *eleTrack, *zoomTrack = nullptr, *lightelTrack;
};
