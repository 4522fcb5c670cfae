// The windows of
//   Plot > 3D plots > Surface plot
//   Plot > 3D plots > Parametric surface
#pragma once

#include "numerics/arrays.h"
#include "windows/analysiswindow.h"

namespace plots {

class SurfaceWindow : public Analysis<num::TarrayDD> {
protected:
    using GenerateMesh = scene3d::Mesh (*)(const num::TarrayDD &);
    SurfaceWindow(const QString &caption, const SceneSetup &setup, GenerateMesh generateMesh);

    void compute() override;

    SceneView *Viewport3D1;

private:
    void setstyle();

    GenerateMesh generateMesh;
    enum Style { Colored, Lighted, ColoredAndLighted };
    Choice<Style> *ComboBox1;
};

// The selected block as heights over a floor, with walls behind.
class TsurfaceForm : public SurfaceWindow {
public:
    TsurfaceForm();

private:
    std::optional<num::TarrayDD> read() override;
    void setexaggeration();

    ValueSlider *exaTrack;
};

// Points in space, each from three columns.
class TparamsurfaceForm : public SurfaceWindow {
public:
    TparamsurfaceForm();

private:
    std::optional<num::TarrayDD> read() override;
};

} // namespace plots
