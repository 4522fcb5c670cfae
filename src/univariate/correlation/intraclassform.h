// The window of Univariate > Intraclass correlation.
#pragma once

#include "univariate/blockwindow.h"

namespace univariate {

class TintraclassForm : public BlockWindow {
public:
    TintraclassForm();

private:
    std::optional<Tmyarray> read() override;
};

} // namespace univariate
