// The window of Model > Linear > Multivariate (1 independent, n dependent).
#pragma once

#include "windows/shared/regressionwindow.h"

namespace models {

class TlinmultivarForm : public RegressionWindow {
public:
    TlinmultivarForm() : RegressionWindow("Multivariate linear regression (1 independent, n dependent)", 2) {}
};

} // namespace models
