// The window of Univariate > Mantel-Cochran-Haenszel test.
#pragma once

#include "univariate/blockwindow.h"

namespace univariate {

class TmantelcochranForm : public BlockWindow {
public:
    TmantelcochranForm();

private:
    std::optional<Tmyarray> read() override;
};

} // namespace univariate
