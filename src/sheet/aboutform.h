// The window of File > About.
#pragma once

#include "windows/editwindow.h"

class QPropertyAnimation;

class TaboutForm : public EditWindow {
public:
    TaboutForm();
    void execute();

private:
    QPropertyAnimation *fadeIn;
};
