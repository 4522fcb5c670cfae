// What the wheel, Enter, Escape and double clicks do in all windows, where Qt would have it otherwise.
#pragma once

#include <QObject>

class QAbstractButton;

// Installed on the application. The wheel scrolls, over closed lists too, and over fields and sliders that
// don't have the keyboard; Enter presses the button that has it, or that of the window; Escape closes a menu
// and leaves the keyboard where it was.
class ControlFilter : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject *watched, QEvent *event) override;
};

// For a button that changes data each time it is pressed: a double click presses it once.
void ignoreSecondClick(QAbstractButton &button);
