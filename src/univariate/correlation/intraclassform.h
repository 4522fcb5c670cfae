// The window of Univariate > Intraclass correlation.
#pragma once

#include "univariate/blockwindow.h"

class TintraclassForm : public BlockWindow {
public:
    TintraclassForm();

private:
    std::optional<Tmyarray> read() override;
};
