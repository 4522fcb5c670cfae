// The widget that shows a 3D scene. What the user drags and turns reaches its SceneControls.
#pragma once

#include "graphics/scene/scenerenderer.h"

#include <QTimer>
#include <QWidget>

class SceneView : public QWidget {
    Q_OBJECT

public:
    explicit SceneView(QWidget *parent = nullptr);

    scene3d::Scene &change(); // the view shows what the caller then does to the scene
    const scene3d::Camera &camera() const { return eye; }
    void setCamera(const scene3d::Camera &camera);

    QImage picture(); // as it stands on the screen
    void copy();
    void saveImage(); // asks for a file

    QSize sizeHint() const override { return {488, 440}; }

signals:
    void turned(int azimuth, int elevation); // by these degrees
    void zoomed(double steps);

protected:
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    void redraw();
    QImage render(scene3d::Quality quality);

    scene3d::Scene content;
    scene3d::Camera eye;
    scene3d::Renderer renderer;
    QImage shown;
    bool stale = true;
    QTimer rest; // runs while the picture changes
    QPointF dragged;
};
