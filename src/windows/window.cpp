#include "windows/window.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QScreen>

static QList<Window *> windows;

Window::Window(const QString &caption, Closing closing) : closing(closing) {
    setWindowTitle(caption);
    windows.append(this);
}

Window::~Window() {
    // A field that loses the keyboard from here on would call what is destroyed already.
    for (QWidget *child : findChildren<QWidget *>()) child->disconnect(this);
    windows.removeOne(this);
}

const QList<Window *> &Window::all() { return windows; }

void Window::bringToFront() {
    windows.removeOne(this);
    windows.append(this);
    if (isMinimized()) showNormal();
    raise();
    activateWindow();
}

void Window::showEvent(QShowEvent *event) {
    constexpr QSize frame(8, 40); // which is not known before the window is on the screen
    // The window is placed by the size that it has when this ends.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    if (!event->spontaneous() && !isMaximized()) resize(size().boundedTo(screen()->availableSize() - frame));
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
