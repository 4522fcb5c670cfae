// The window of Help > Open Help.
#pragma once

#include "windows/window.h"

class QTextBrowser;

// Shows Darv's manual; links that lead out of it open in the user's own browser.
class ThelpForm : public Window {
public:
    ThelpForm();
    void execute(const QString &url);

private:
    QTextBrowser *WebBrowser;
};
