// While this exists the program takes no input, except in dialogs and to close the script window or the main
// window. That closing is put off until the lock ends. The cursor is the busy one, but not during a dialog.
#pragma once

#include <QPointer>
#include <QWidget>

namespace scripting {

class InputLock : QObject {
public:
    InputLock(QWidget &scriptWindow, QWidget &closeButton);
    ~InputLock() override;

    bool isCloseAsked() const { return !closing.isEmpty(); }

private:
    bool eventFilter(QObject *watched, QEvent *event) override;

    QWidget &scriptWindow, &closeButton;
    QList<QPointer<QWidget>> closing;
};

} // namespace scripting
