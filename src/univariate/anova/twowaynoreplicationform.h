#pragma once

#include "univariate/blockwindow.h"

class TtwowaynorepForm : public BlockWindow {
public:
    TtwowaynorepForm();

private:
    std::optional<Tmyarray> read() override;
};
