// The window of Geometry > Elliptic Fourier (2D outlines) > EFA PCA.
#pragma once

#include "morphometrics/outlines/outlinecomponentwindow.h"

namespace morphometrics {

class TefaPCAForm : public OutlineComponentWindow {
public:
    TefaPCAForm();

private:
    std::optional<Tmyarray> read() override;
    void compute() override;
    QStringList deformingcomponents() const override { return drawncomponents().mid(0, 10); }
};

} // namespace morphometrics
