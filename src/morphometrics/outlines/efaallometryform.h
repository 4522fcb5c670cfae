// The window of Geometry > Elliptic Fourier (2D outlines) > EFA Common Allom. Component.
#pragma once

#include "morphometrics/outlines/outlinecomponentwindow.h"

namespace morphometrics {

class TefaCACForm : public OutlineComponentWindow {
public:
    TefaCACForm();

private:
    void compute() override;
};

} // namespace morphometrics
