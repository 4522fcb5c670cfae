// The window of Univariate > Risk/odds.
#pragma once

#include "univariate/blockwindow.h"

namespace univariate {

class TriskoddsForm : public BlockWindow {
public:
    TriskoddsForm();

private:
    std::optional<Tmyarray> read() override;
};

} // namespace univariate
