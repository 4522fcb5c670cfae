// The two windows on tables of 2 x 2 counts.
#pragma once

#include "univariate/blockwindow.h"

class TmantelcochranForm : public BlockWindow {
public:
    TmantelcochranForm();

private:
    std::optional<Tmyarray> read() override;
};

class TriskoddsForm : public BlockWindow {
public:
    TriskoddsForm();

private:
    std::optional<Tmyarray> read() override;
};
