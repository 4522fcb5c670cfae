// The window of Geometry > Directional analysis > Spherical, one sample.
#pragma once

#include "spatial/directional/spherical.h"
#include "spatial/selectedpoints.h"
#include "windows/analysiswindow.h"

namespace spatial {

// Keeps the latest result apart from the controls, so that a change of display can be drawn
// without computing.
class TsphericalForm : public Analysis<DataRows> {
public:
    TsphericalForm();

private:
    std::optional<DataRows> read() override;
    void compute() override;
    void showStatistics();
    void columnsplot();

    // Replaced as a whole when a run ends; showStatistics and columnsplot read its own options,
    // which fit its numbers.
    SphericalSample sample;

    GraphView *graph;
    Choice<OrientationFormat> *formatCombo;
    Choice<NetProjection> *projectCombo;
    Choice<KambSmoothing> *smoothCombo;
    QCheckBox *labelsCheck, *contourCheck, *mapCheck, *meanCheck, *planeCheck;
    QLabel *meanLabel, *sLabel, *ssLabel, *pLabel;
};

} // namespace spatial
