// The window of Plot > 3D plots > Scatter/bubble/line.
#pragma once

#include "plots/scatter3d.h"
#include "windows/analysiswindow.h"

namespace plots {

class Tplot3dForm : public Analysis<Points3d> {
public:
    Tplot3dForm();

private:
    std::optional<Points3d> read() override;
    void compute() override;
    void showparts();

    SceneView *Viewport3D1;
    ValueSlider *sizeTrack;
    enum PlotType { Bubbles, BubblesAndSticks, Bars };
    Choice<PlotType> *typeComboBox;
    QCheckBox *linesCheck;
};

} // namespace plots
