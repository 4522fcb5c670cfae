/*
 * Filters events before the widgets see them, to change what the wheel, Enter, Escape and double
 * clicks do. A filter that returns true ends the event there; where the event was also ignored, Qt
 * offers it to the parent widget next, which is how wheel and Enter reach the page or window. The
 * small helpers above the filter only sort controls by how Qt treats them.
 */
#include "windows/controls.h"

#include <QAbstractSpinBox>
#include <QCheckBox>
#include <QComboBox>
#include <QDial>
#include <QGroupBox>
#include <QKeyEvent>
#include <QMenu>
#include <QMenuBar>
#include <QPushButton>
#include <QRadioButton>
#include <QSlider>

#include <algorithm>

namespace {

// Scroll bars are sliders to Qt, too.
bool isSetByWheel(const QObject *control) {
    return qobject_cast<const QComboBox *>(control) || qobject_cast<const QAbstractSpinBox *>(control)
        || qobject_cast<const QSlider *>(control) || qobject_cast<const QDial *>(control);
}

bool isEnter(const QEvent &event) {
    const int key = static_cast<const QKeyEvent &>(event).key();
    return key == Qt::Key_Return || key == Qt::Key_Enter;
}

// On GNOME also by Enter, which elsewhere presses the window's button.
bool isSetBySpace(const QObject *control) {
    const auto *list = qobject_cast<const QComboBox *>(control);
    return qobject_cast<const QCheckBox *>(control) || qobject_cast<const QRadioButton *>(control)
        || qobject_cast<const QGroupBox *>(control) || (list && !list->isEditable());
}

bool hasDefaultButton(const QWidget &window) {
    return std::ranges::any_of(window.findChildren<QPushButton *>(), &QPushButton::isDefault);
}

class SecondClickFilter : public QObject {
public:
    using QObject::QObject;

private:
    // Qt sends press, release, double click, release. Without the third, the button gets a release
    // with no press before it, which doesn't click.
    bool eventFilter(QObject *, QEvent *event) override {
        return event->type() == QEvent::MouseButtonDblClick;
    }
};

} // namespace

bool ControlFilter::eventFilter(QObject *watched, QEvent *event) {
    switch (event->type()) {
    case QEvent::Polish:
        if (!isSetByWheel(watched)) return false;
        // Polish comes before the control is first shown, so a policy that is set later stays as
        // set.
        if (auto &control = static_cast<QWidget &>(*watched); control.focusPolicy() == Qt::WheelFocus)
            control.setFocusPolicy(Qt::StrongFocus); // else the wheel gives it the keyboard first
        return false;
    case QEvent::Wheel:
        if (!isSetByWheel(watched)) return false;
        // A closed list passes the wheel on even when it has the keyboard; fields and sliders then
        // keep it.
        if (!qobject_cast<QComboBox *>(watched) && static_cast<QWidget *>(watched)->hasFocus()) return false;
        event->ignore(); // so that it goes on to the page
        return true;
    case QEvent::KeyPress:
        if (auto *menu = qobject_cast<QMenu *>(watched);
            menu && qobject_cast<QMenuBar *>(menu->parent())
            && static_cast<QKeyEvent *>(event)->key() == Qt::Key_Escape) {
            // Only for menus that hang directly from the menu bar. In a submenu, whose parent is
            // another menu, Escape keeps its usual effect.
            menu->hide();
            QCoreApplication::sendEvent(menu->parent(), event); // or the menu bar would keep the keyboard
            return true;
        }
        if (!isEnter(*event)) return false;
        if (auto *button = qobject_cast<QPushButton *>(watched)) {
            // Enter held down clicks once; its repeats are swallowed too.
            if (!static_cast<QKeyEvent *>(event)->isAutoRepeat()) button->click();
            return true;
        }
        // With no default button in the window, Enter is left to the control.
        if (!isSetBySpace(watched) || !hasDefaultButton(*static_cast<QWidget *>(watched)->window()))
            return false;
        event->ignore(); // so that it goes on to the window
        return true;
    default:
        return false;
    }
}

void ignoreSecondClick(QAbstractButton &button) { button.installEventFilter(new SecondClickFilter(&button)); }
