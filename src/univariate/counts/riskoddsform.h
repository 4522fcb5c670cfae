// The window of Univariate > Risk/odds.
#pragma once

#include "univariate/blockwindow.h"

class TriskoddsForm : public BlockWindow {
public:
    TriskoddsForm();

private:
    std::optional<Tmyarray> read() override;
};
