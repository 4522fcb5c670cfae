/*
 * Builds the controls beside a 3D view and keeps the two in step. Changes at the dial and sliders
 * go through setcamera and setlight to the view; turning or zooming in the view first moves the
 * controls, and setcamera then reads the camera back from them. The controls thus hold the current
 * angles, and the view must live as long as they are in use.
 */
#include "graphics/scene/scenecontrols.h"

#include <QDial>
#include <QLabel>
#include <QSignalBlocker>
#include <QVBoxLayout>

#include <cmath>

SceneControls::SceneControls(SceneView &view, const SceneSetup &setup)
    : view(view),
      setup(setup),
      AziDial(new QDial),
      aziLabel(new QLabel),
      eleTrack(new ValueSlider("Elevation:", setup.elevation)),
      lightelTrack(new ValueSlider("Light elevation:", setup.light)) {
    AziDial->setRange(-180, 180);
    AziDial->setWrapping(true);
    AziDial->setValue(static_cast<int>(setup.azimuth));
    AziDial->setFixedSize(72, 72);
    auto *caption = new QLabel("Azimuth:");
    caption->setBuddy(AziDial);

    auto *azimuth = new QHBoxLayout;
    azimuth->addWidget(caption);
    azimuth->addWidget(AziDial);
    azimuth->addWidget(aziLabel, 1, Qt::AlignRight);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(azimuth);
    layout->addWidget(eleTrack);
    // A fixed distance leaves zoomTrack null, which setcamera takes as the sign to use that
    // distance.
    if (!setup.distance) {
        zoomTrack = new ValueSlider("Zoom:", {1, 10, 7, 0.1});
        layout->addWidget(zoomTrack);
        connect(zoomTrack, &ValueSlider::changed, this, &SceneControls::setcamera);
        connect(&view, &SceneView::zoomed, this, [this](double steps) {
            zoomTrack->setValue(zoomTrack->value() + steps / 4);
            setcamera();
        });
    }
    layout->addWidget(lightelTrack);

    connect(AziDial, &QDial::valueChanged, this, &SceneControls::setcamera);
    connect(eleTrack, &ValueSlider::changed, this, &SceneControls::setcamera);
    connect(lightelTrack, &ValueSlider::changed, this, &SceneControls::setlight);
    connect(&view, &SceneView::turned, this, [this](int azimuth, int elevation) {
        // Without the blocker the dial would call setcamera while the elevation is still the old
        // one.
        const QSignalBlocker blocker(AziDial);
        // Brings the sum back into the dial's range, so that turning goes on past the end: 170 +
        // 20 = 190 becomes -170.
        AziDial->setValue(static_cast<int>(std::remainder(AziDial->value() + azimuth, 360)));
        eleTrack->setValue(eleTrack->value() + elevation);
        setcamera();
    });
    // The starting values were set before the signals were connected, so the view gets them here.
    setcamera();
    setlight();
}

void SceneControls::setcamera() {
    aziLabel->setText(QString::number(AziDial->value()) + u'°');
    // A higher zoom means a shorter distance: 10 gives 1, 7 gives 4 and 1 gives 10.
    view.setCamera({AziDial->value() + setup.turn, eleTrack->value(),
                    zoomTrack ? 11 - zoomTrack->value() : setup.distance.value_or(4), setup.middle});
}

void SceneControls::setlight() { view.change().light = scene3d::lightFrom(lightelTrack->value()); }
