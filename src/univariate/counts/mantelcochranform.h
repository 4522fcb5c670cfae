#pragma once

#include "univariate/blockwindow.h"

class TmantelcochranForm : public BlockWindow {
public:
    TmantelcochranForm();

private:
    std::optional<Tmyarray> read() override;
};
