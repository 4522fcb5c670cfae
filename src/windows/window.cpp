#include "windows/window.h"

#include <QCloseEvent>

static QList<Window *> windows;

Window::Window(const QString &caption, Closing closing) : closing(closing) {
    setWindowTitle(caption);
    windows.append(this);
}

Window::~Window() { windows.removeOne(this); }

const QList<Window *> &Window::all() { return windows; }

void Window::bringToFront() {
    windows.removeOne(this);
    windows.append(this);
    if (isMinimized()) showNormal();
    raise();
    activateWindow();
}

void Window::closeEvent(QCloseEvent *event) {
    if (!mayClose()) {
        event->ignore();
        return;
    }
    if (closing == Closing::Destroys) {
        windows.removeOne(this);
        deleteLater();
    }
}
