// The window of Univariate > ANOVA etc. (several samples) > Two-way ANOVA without replication.
#pragma once

#include "univariate/blockwindow.h"

namespace univariate {

class TtwowaynorepForm : public BlockWindow {
public:
    TtwowaynorepForm();

private:
    std::optional<Tmyarray> read() override;
};

} // namespace univariate
