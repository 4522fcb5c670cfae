// A map of the world with markers, polygons and lines. It is dragged, and zoomed with the wheel, a double
// click or the keys + and -. Where no tiles arrive, a graticule stands in.
#pragma once

#include "graphics/grobject.h"
#include "spatial/maps/geodesy.h"
#include "spatial/maps/maptiles.h"

#include <QWidget>

namespace spatial {

struct MapMarker {
    LatLon place;
    otype symbol;
    Argb color;
    QString name;
};

struct MapPath {
    QList<LatLon> places;
    Argb color;
    bool closed;
};

struct MapContent {
    QList<MapMarker> markers;
    QList<MapPath> paths;
};

class WebMap : public QWidget {
    Q_OBJECT

public:
    explicit WebMap(QWidget *parent = nullptr);

    void setMapType(MapType type);
    void setContent(MapContent content); // the view is fitted to it, unless the places are those shown
    void showLabels(bool on);

    const MapContent &content() const { return shown; }
    QPointF pixelOf(const LatLon &place) const;
    QString note() const; // on tiles that can't be had; else empty

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *) override;
    void resizeEvent(QResizeEvent *) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    struct PlacedTile {
        QUrl address;
        QRect target;
    };

    double worldSize() const; // in pixels
    QPointF toPixel(const QPointF &world) const;
    QPointF toWorld(const QPointF &pixel) const;
    QList<PlacedTile> visibleTiles() const;
    QPolygonF visiblePart(const MapPath &path) const; // in pixels
    QString nameAt(const QPointF &pixel) const;

    void fit();
    void pan(const QPointF &pixels);
    void zoomAt(const QPointF &pixel, int steps);

    void paintGraticule(QPainter &painter) const;
    void paintPaths(QPainter &painter) const;
    void paintMarker(QPainter &painter, const MapMarker &marker) const;
    void paintLabel(QPainter &painter, const MapMarker &marker) const;
    void paintCaption(QPainter &painter, const QString &text, Qt::Alignment edge) const;

    MapTiles tiles;
    TileService service = tileService(MapType::Road);
    MapContent shown;
    QList<QPointF> places; // of all that is shown, projected
    bool labels = false;

    QPointF centre{0.5, 0.5};
    int zoom = 1;
    bool fitted = true; // the user hasn't moved the view
    QPointF grabbed;
    int wheelAngle = 0; // short of a step
};

} // namespace spatial
