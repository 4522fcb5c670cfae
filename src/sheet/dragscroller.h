// Lets a view go on scrolling while the mouse rests beyond its edge during a drag.
#pragma once

#include <QMouseEvent>
#include <QTimer>
#include <QWidget>

#include <memory>

class DragScroller : public QObject {
public:
    explicit DragScroller(QWidget *viewport);

protected:
    bool eventFilter(QObject *viewport, QEvent *event) override;

private:
    QTimer timer;
    std::unique_ptr<QMouseEvent> lastMove;
};
