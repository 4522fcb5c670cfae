/*
 * Swallows input for the whole application through an event filter on the application object,
 * which sees events before their receivers do. The constructor installs the filter and the busy
 * cursor. Until the lock ends, the filter notes close requests in the closing list, and the
 * destructor removes filter and cursor before it carries those requests out.
 */
#include "scripting/inputlock.h"

#include <QApplication>
#include <QMainWindow>

namespace scripting {

namespace {

bool isInput(const QEvent &event) {
    static constexpr QEvent::Type others[] = {QEvent::Shortcut, QEvent::InputMethod, QEvent::DragEnter,
                                              QEvent::DragMove, QEvent::Drop,        QEvent::Close};
    return event.isInputEvent() || std::ranges::count(others, event.type()) > 0;
}

} // namespace

InputLock::InputLock(QWidget &scriptWindow, QWidget &closeButton)
    : scriptWindow(scriptWindow), closeButton(closeButton) {
    qApp->installEventFilter(this);
    QApplication::setOverrideCursor(Qt::BusyCursor);
}

InputLock::~InputLock() {
    QApplication::restoreOverrideCursor();
    qApp->removeEventFilter(this);
    // These closes get through because the filter is already gone. A window deleted meanwhile has
    // turned its QPointer null.
    for (QWidget *window : closing)
        if (window) window->close();
}

bool InputLock::eventFilter(QObject *watched, QEvent *event) {
    if (event->type() == QEvent::WindowBlocked && watched == &scriptWindow)
        QApplication::changeOverrideCursor(Qt::ArrowCursor);
    if (event->type() == QEvent::WindowUnblocked && watched == &scriptWindow)
        QApplication::changeOverrideCursor(Qt::BusyCursor);

    // A QWindow only hands the event on to a widget, where it comes by here again.
    if (!isInput(*event) || watched->isWindowType() || watched == &closeButton) return false;
    auto *widget = qobject_cast<QWidget *>(watched);
    // Tested ahead of the dialog case, so a close asked for during a dialog is put off as well.
    if (event->type() == QEvent::Close && (widget == &scriptWindow || qobject_cast<QMainWindow *>(widget))) {
        if (!closing.contains(widget)) closing.append(widget);
    } else if (QApplication::activeModalWidget()) {
        return false; // the dialog keeps input from the other windows by itself
    }
    // A close event starts out accepted, and Qt would hide the window if it stayed so.
    event->ignore();
    return true;
}

} // namespace scripting
