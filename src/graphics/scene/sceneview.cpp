/*
 * Shows a scene and keeps the last picture until something makes it stale. Changes restart a short
 * timer and ask for a repaint; while the timer runs, painting uses the quick quality, and when it
 * ends one more repaint brings the fine one. Mouse and wheel don't touch the camera here but only
 * emit signals, so a receiver has to answer with `setCamera`.
 */
#include "graphics/scene/sceneview.h"

#include "dialogs/dialogs.h"
#include "dialogs/guard.h"
#include "graphics/render/imagefile.h"

#include <QClipboard>
#include <QFileInfo>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPainter>

using scene3d::Quality;

SceneView::SceneView(QWidget *parent) : QWidget(parent) {
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    setMinimumSize(200, 200);
    setCursor(Qt::OpenHandCursor);
    // Qt needn't clear the widget first, as `paintEvent` covers all of it.
    setAttribute(Qt::WA_OpaquePaintEvent);
    rest.setSingleShot(true);
    rest.setInterval(200);
    connect(&rest, &QTimer::timeout, this, &SceneView::redraw);
}

void SceneView::redraw() {
    stale = true;
    update();
}

// `update` only schedules the painting, so what the caller does to the scene before returning to
// the event loop is still in the picture.
scene3d::Scene &SceneView::change() {
    rest.start();
    redraw();
    return content;
}

void SceneView::setCamera(const scene3d::Camera &camera) {
    eye = camera;
    change();
}

QImage SceneView::render(Quality quality) {
    return renderer.render(content, eye, size(), devicePixelRatioF(), quality);
}

QImage SceneView::picture() { return render(Quality::Still); }

void SceneView::copy() { QGuiApplication::clipboard()->setImage(picture()); }

void SceneView::saveImage() {
    const QString path = chooseOutput("Save JPG image", {}, {".jpg (*.jpg)"}, withExtension(".jpg"));
    if (path.isEmpty()) return;
    const QByteArray format = QFileInfo(path).suffix().toLower().toLatin1();
    const QString failure = saveimage(path, picture(), format);
    if (!failure.isEmpty()) dialogs().error(failure);
}

void SceneView::paintEvent(QPaintEvent *) {
    const QString failure = failureOf([this] {
        // If rendering throws, `stale` stays true and the next paint tries again.
        if (stale || shown.size() != (QSizeF(size()) * devicePixelRatioF()).toSize())
            shown = render(rest.isActive() ? Quality::Moving : Quality::Still);
        stale = false;
    });
    QPainter painter(this);
    if (failure.isEmpty()) return painter.drawImage(0, 0, shown);
    painter.fillRect(rect(), palette().window());
    painter.drawText(rect(), Qt::AlignCenter, failure); // no message box can open while a window is painted
}

void SceneView::mousePressEvent(QMouseEvent *event) {
    dragged = event->position();
    setCursor(Qt::ClosedHandCursor);
}

void SceneView::mouseMoveEvent(QMouseEvent *event) {
    constexpr double pixelsPerDegree = 2.5;
    // Rounded to whole degrees: 6 pixels are 2.4 degrees, so 2 are sent, `dragged` moves by 5
    // pixels and 1 is left over.
    const QPoint degrees = ((event->position() - dragged) / pixelsPerDegree).toPoint();
    if (degrees.isNull()) return;
    dragged += QPointF(degrees) * pixelsPerDegree; // the rest waits for the next move
    emit turned(degrees.x(), degrees.y());
}

void SceneView::mouseReleaseEvent(QMouseEvent *) { setCursor(Qt::OpenHandCursor); }

// A common wheel reports 120 for a notch, which makes one step; finer devices send fractions.
void SceneView::wheelEvent(QWheelEvent *event) { emit zoomed(event->angleDelta().y() / 120.0); }
