// The two windows on a table with one value in each cell.
#pragma once

#include "univariate/blockwindow.h"

class TtwowaynorepForm : public BlockWindow {
public:
    TtwowaynorepForm();

private:
    std::optional<Tmyarray> read() override;
};

class TintraclassForm : public BlockWindow {
public:
    TintraclassForm();

private:
    std::optional<Tmyarray> read() override;
};
