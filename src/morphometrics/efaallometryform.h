#pragma once

#include "morphometrics/outlinecomponentwindow.h"

class TefaCACForm : public OutlineComponentWindow {
public:
    TefaCACForm();

private:
    void compute() override;
};
