#include "sheet/dragscroller.h"

#include <QApplication>

using namespace std::chrono_literals;

DragScroller::DragScroller(QWidget *viewport) : QObject(viewport) {
    viewport->installEventFilter(this);
    timer.setSingleShot(true);
    timer.setInterval(80ms);
    connect(&timer, &QTimer::timeout, this,
            [this, viewport] { // the view takes it as a move to what is there now
                const auto move = std::move(lastMove);
                QApplication::sendEvent(viewport, move.get());
            });
}

bool DragScroller::eventFilter(QObject *viewport, QEvent *event) {
    if (event->type() == QEvent::MouseMove) {
        const auto *move = static_cast<QMouseEvent *>(event);
        const QRect inside = static_cast<QWidget *>(viewport)->rect();
        if (move->buttons() & Qt::LeftButton && !inside.contains(move->position().toPoint())) {
            lastMove.reset(move->clone());
            timer.start();
        } else {
            timer.stop();
        }
    } else if (event->type() == QEvent::MouseButtonRelease) {
        timer.stop();
    }
    return false;
}
