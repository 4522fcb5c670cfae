#include "windows/controls.h"

#include <QAbstractSpinBox>
#include <QComboBox>
#include <QDial>
#include <QKeyEvent>
#include <QPushButton>
#include <QSlider>

namespace {

// Scroll bars are sliders to Qt, too.
bool isSetByWheel(const QObject *control) {
    return qobject_cast<const QComboBox *>(control) || qobject_cast<const QAbstractSpinBox *>(control)
        || qobject_cast<const QSlider *>(control) || qobject_cast<const QDial *>(control);
}

class SecondClickFilter : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject *, QEvent *event) override {
        return event->type() == QEvent::MouseButtonDblClick;
    }
};

} // namespace

bool ControlFilter::eventFilter(QObject *watched, QEvent *event) {
    switch (event->type()) {
    case QEvent::Polish:
        if (!isSetByWheel(watched)) return false;
        if (auto &control = static_cast<QWidget &>(*watched); control.focusPolicy() == Qt::WheelFocus)
            control.setFocusPolicy(Qt::StrongFocus); // else the wheel gives it the keyboard first
        return false;
    case QEvent::Wheel:
        if (!isSetByWheel(watched)) return false;
        if (!qobject_cast<QComboBox *>(watched) && static_cast<QWidget *>(watched)->hasFocus()) return false;
        event->ignore(); // so that it goes on to the page
        return true;
    case QEvent::KeyPress: {
        const auto &key = static_cast<const QKeyEvent &>(*event);
        auto *button = qobject_cast<QPushButton *>(watched);
        if (!button || (key.key() != Qt::Key_Return && key.key() != Qt::Key_Enter)) return false;
        if (!key.isAutoRepeat()) button->click();
        return true;
    }
    default:
        return false;
    }
}

void ignoreSecondClick(QAbstractButton &button) { button.installEventFilter(new SecondClickFilter(&button)); }
