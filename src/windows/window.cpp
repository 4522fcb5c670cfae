#include "windows/window.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QLayout>
#include <QScreen>

#include <algorithm>

static QList<Window *> windows;

namespace {

QSize largestSize(const QWidget &window) {
    constexpr QSize frame(8, 40); // which is not known before the window is on the screen
    return window.screen()->availableSize() - frame;
}

// What a window holds may need more room than the screen has; then it is squeezed, and what can scroll does.
void limitToScreen(QWidget &window) {
    QLayout *layout = window.layout();
    if (!layout || layout->sizeConstraint() == QLayout::SetFixedSize
        || window.minimumSize() == window.maximumSize())
        return;
    layout->setSizeConstraint(QLayout::SetNoConstraint);
    const QSize needed = layout->totalMinimumSize().boundedTo(largestSize(window).expandedTo({0, 0}));
    // It grows downwards. Not every desktop then moves it up where the screen ends.
    const QRect screen = window.screen()->availableGeometry();
    const int growth = needed.height() - window.height();
    const int below = window.frameGeometry().bottom() + growth - screen.bottom();
    if (window.isVisible() && growth > 0 && below > 0)
        window.move(window.pos() - QPoint(0, std::min(growth, below)));
    window.setMinimumSize(needed);
}

} // namespace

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

bool Window::event(QEvent *event) {
    if (event->type() == QEvent::LayoutRequest) limitToScreen(*this);
    return QWidget::event(event);
}

void Window::showEvent(QShowEvent *event) {
    limitToScreen(*this);
    // The window is placed by the size that it has when this ends.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    if (event->spontaneous()) return;
    if (!isMaximized()) resize(size().boundedTo(largestSize(*this)));
    activateWindow(); // GNOME would leave it behind the others after a file dialog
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
