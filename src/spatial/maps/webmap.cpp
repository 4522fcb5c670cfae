/*
 * Shows a web map with markers and paths that can be panned and zoomed. The view consists of
 * centre, a point of the unit square of mercator.h, and zoom; toPixel() and toWorld() convert
 * between that square and the widget for painting, hit tests and zooming alike. Painting draws the
 * tiles that have arrived and asks for the full set in view, and the arrival of a tile causes the
 * next painting. While fitted is true the view follows the places when the widget is resized;
 * pan(), through which zooming passes too, ends that.
 */
#include "spatial/maps/webmap.h"

#include "document/numbertext.h"
#include "graphics/render/symbols.h"
#include "spatial/maps/clippedpath.h"
#include "spatial/maps/mercator.h"
#include "windows/textview.h"

#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>

#include <cmath>

namespace spatial {

namespace {

constexpr int tileSize = 256;
// The user can zoom to 20, beyond the last level of the services, where tiles are enlarged. fit()
// stops at 17 however close the places lie.
constexpr int deepestZoom = 20, deepestFit = 17, zoomOfOnePlace = 10;
constexpr double fittedShare = 0.85; // of the view, which the places fill at most
constexpr double symbolSize = 2.5, markerReach = 8;

// Longer paths, in pixels, are drawn as hairlines: Qt takes a hundred times as long for a wide line.
constexpr double longestWideLines = 10'000;

// What is centred just outside the view can still reach into it.
QRectF withRim(const QRectF &view) {
    return view.adjusted(-markerReach, -markerReach, markerReach, markerReach);
}

bool isNear(const QPointF &pixel, const QRectF &view) { return withRim(view).contains(pixel); }

double lengthWithin(const QPolygonF &path, const QRectF &view) {
    double length = 0;
    // A step counts in full or not at all, by its middle, which is enough to choose a pen width.
    for (qsizetype i = 1; i < path.size(); ++i)
        if (const QLineF step(path[i - 1], path[i]); view.contains(step.center())) length += step.length();
    return length;
}

// Degrees between lines that are at least so many degrees apart.
double graticuleStep(double least) {
    if (least > 10) return least > 30 ? 90 : 30;
    // For 0.7 the decade is 0.1; as 0.1, 0.2 and 0.5 are all too small, the result is 1.
    const double decade = std::pow(10, std::floor(std::log10(least)));
    for (const int factor : {1, 2, 5})
        if (factor * decade >= least) return factor * decade;
    return 10 * decade;
}

QString degreesText(double degrees, const char *positive, const char *negative) {
    return generalNumber(std::abs(degrees), 9) + "°" + (degrees > 0 ? positive : degrees < 0 ? negative : "");
}

} // namespace

WebMap::WebMap(QWidget *parent) : QWidget(parent) {
    setFocusPolicy(Qt::StrongFocus);
    setCursor(Qt::OpenHandCursor);
    setMinimumSize(320, 240);
    connect(&tiles, &MapTiles::changed, this, qOverload<>(&QWidget::update));
}

void WebMap::setMapType(MapType type) {
    service = tileService(type);
    update();
}

void WebMap::setContent(MapContent content) {
    shown = std::move(content);
    QList<QPointF> next;
    for (const MapMarker &marker : shown.markers) next << toMercator(marker.place);
    for (const MapPath &path : shown.paths)
        for (const LatLon &place : path.places) next << toMercator(place);
    // Sorted so that the same places in another order compare equal. The view then stays where the
    // user left it when only names, colours or the order change.
    std::ranges::sort(next, {}, [](const QPointF &point) { return std::pair(point.x(), point.y()); });
    if (next != places) {
        places = next;
        fit();
    }
    update();
}

void WebMap::showLabels(bool on) {
    labels = on;
    update();
}

// ---- The view ----

double WebMap::worldSize() const { return std::ldexp(tileSize, zoom); }

// The inverse of toWorld(), so the two must change together. QRectF gives the exact middle, where
// QRect would round to whole pixels.
QPointF WebMap::toPixel(const QPointF &world) const {
    return (world - centre) * worldSize() + QRectF(rect()).center();
}

QPointF WebMap::toWorld(const QPointF &pixel) const {
    return (pixel - QRectF(rect()).center()) / worldSize() + centre;
}

// Takes the copy of the world nearest to the centre, so places across the date line appear beside
// each other.
QPointF WebMap::pixelOf(const LatLon &place) const {
    return toPixel(nearestCopy(toMercator(place), centre.x()));
}

void WebMap::fit() {
    fitted = true;
    if (places.isEmpty()) return;
    const QRectF bounds = mercatorBounds(places);
    // May lie beyond x = 1 when the bounds cross the date line; tiles wrap and places move to the
    // nearest copy, so that needs no correction here.
    centre = bounds.center();
    zoom = bounds.isNull() ? zoomOfOnePlace : deepestFit;
    const QSizeF room = QSizeF(size()) * fittedShare;
    // With bounds 0.1 wide and a view of 800 pixels there is room for 680: zoom 5 would need 819,
    // zoom 4 needs 410 and is taken, if the height fits too.
    const auto fits = [&] {
        return bounds.width() * worldSize() <= room.width() && bounds.height() * worldSize() <= room.height();
    };
    while (zoom > 0 && !fits()) --zoom;
}

void WebMap::pan(const QPointF &pixels) {
    // The centre moves against the drag, so that the map follows the pointer.
    const QPointF moved = centre - pixels / worldSize();
    // x wraps into 0 to 1, while y stops where the map's edge reaches the middle of the view.
    centre = {moved.x() - std::floor(moved.x()), std::clamp(moved.y(), 0.0, 1.0)};
    fitted = false;
    update();
}

void WebMap::zoomAt(const QPointF &pixel, int steps) {
    // Must be taken before zoom changes: the pan below then brings this point back under the
    // pixel.
    const QPointF fixed = toWorld(pixel);
    zoom = std::clamp(zoom + steps, 0, deepestZoom);
    pan(pixel - toPixel(fixed));
}

QList<WebMap::PlacedTile> WebMap::visibleTiles() const {
    // Past the last level of the service its tiles are drawn larger: at zoom 16 with lastZoom 14,
    // level is 14 and side 256 * 4 = 1024.
    const int level = std::min(zoom, service.lastZoom), count = 1 << level, side = tileSize << (zoom - level);
    // Rounded once for all tiles, so that neighbours meet without seams.
    const QPoint corner = (toWorld({0, 0}) * worldSize()).toPoint(); // in the world's pixels
    // Pixels left of the world are negative, where integer division would round towards 0 and miss
    // a column.
    const auto tileAt = [side](int pixel) { return static_cast<int>(std::floor(double(pixel) / side)); };
    // Rows end at the edge of the world, but columns repeat: with 4 tiles to a side, column -1 is
    // fetched as 3.
    const int lastRow = std::min(count - 1, tileAt(corner.y() + height() - 1));

    QList<PlacedTile> visible;
    for (const QString &layer : service.layers)
        for (int y = std::max(0, tileAt(corner.y())); y <= lastRow; ++y)
            for (int x = tileAt(corner.x()); x <= tileAt(corner.x() + width() - 1); ++x)
                visible.append({tileAddress(layer, level, (x % count + count) % count, y),
                                QRect(QPoint(x, y) * side - corner, QSize(side, side))});
    return visible;
}

QString WebMap::note() const {
    // Looks only at tiles in view, so the note goes when the failed ones are moved out of sight or
    // asked for again.
    const bool failed = std::ranges::any_of(
        visibleTiles(), [this](const PlacedTile &tile) { return tiles.failed(tile.address); });
    return failed ? "The map service can not be reached" : "";
}

QString WebMap::nameAt(const QPointF &pixel) const {
    QString name;
    double nearest = markerReach;
    // At equal distances the later marker wins, which is also the one painted on top.
    for (const MapMarker &marker : shown.markers)
        if (const double distance = QLineF(pixel, pixelOf(marker.place)).length(); distance <= nearest) {
            nearest = distance;
            name = marker.name;
        }
    return name;
}

// ---- Painting ----

void WebMap::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.fillRect(rect(), QColor(238, 242, 246));
    // Lies beneath the tiles, so it shows where none has arrived; drawing a null image has no
    // effect.
    paintGraticule(painter);

    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    QList<QUrl> addresses;
    for (const auto &[address, target] : visibleTiles()) {
        painter.drawImage(target, tiles.tile(address));
        addresses << address;
    }
    // The list must hold the tiles of every layer, loaded or not, because want() aborts requests
    // for those left out. A widget painted while hidden fetches nothing.
    if (isVisible()) tiles.want(addresses);

    painter.setRenderHint(QPainter::Antialiasing);
    paintPaths(painter);
    if (labels) // first, so that none hides a marker
        for (const MapMarker &marker : shown.markers) paintLabel(painter, marker);
    for (const MapMarker &marker : shown.markers) paintMarker(painter, marker);
    paintCaption(painter, note(), Qt::AlignTop);
    paintCaption(painter, service.credit, Qt::AlignBottom);
}

void WebMap::paintGraticule(QPainter &painter) const {
    const QPointF first = toWorld({0, 0}), last = toWorld(QPointF(width(), height()));
    // The lines end at the north and south edges of the world when these are in view.
    const double top = std::max(0.0, toPixel({0, 0}).y()),
                 bottom = std::min<double>(height(), toPixel({0, 1}).y());
    // Lines of longitude are at least 80 pixels apart: at zoom 2 the world has 1024, so 80 pixels
    // are 28.1 degrees and the step is 30.
    const double step = graticuleStep(80 * 360 / worldSize());
    const auto line = [&](const QLineF &line, const QPointF &offset, const QString &text) {
        painter.setPen(Qt::lightGray);
        painter.drawLine(line);
        painter.setPen(Qt::darkGray);
        painter.drawText(line.p1() + offset, text);
    };
    // Counts in whole steps, so rounding errors don't add up. Beyond the date line the count runs
    // on, and only the text is reduced: 190 reads 170°W.
    for (double k = std::ceil((first.x() - 0.5) * 360 / step); k * step <= (last.x() - 0.5) * 360; ++k) {
        const double x = toPixel({0.5 + k * step / 360, 0}).x();
        line({x, bottom, x, top}, {3, -36}, degreesText(reducedLongitude(k * step), "E", "W"));
    }
    // Limited to the square, since beyond it there is no map to label.
    const double south = mercatorLatitude(std::min(last.y(), 1.0)),
                 north = mercatorLatitude(std::max(first.y(), 0.0));
    for (double k = std::ceil(south / step); k * step <= north; ++k) {
        const double y = pixelOf({k * step, 0}).y();
        line(QLineF(0, y, width(), y), {3, -3}, degreesText(k * step, "N", "S"));
    }
}

QPolygonF WebMap::visiblePart(const MapPath &path) const {
    // From 170° E to 170° W, x goes from 0.972 to 1.028 and not back to 0.028.
    QPolygonF world; // each step takes the short way round
    for (const LatLon &place : path.places)
        world << nearestCopy(toMercator(place), world.isEmpty() ? 0.5 : world.last().x());
    // The path moves as a whole, by a whole number of worlds, to the copy nearest to the view;
    // moving its points one by one could tear it apart.
    const QPointF middle = world.boundingRect().center();
    QPolygonF pixels;
    for (const QPointF &point : world) pixels << toPixel(point + nearestCopy(middle, centre.x()) - middle);
    // The rim keeps the lines that clipping adds along the edges out of sight.
    return clippedPath(pixels, path.closed, withRim(rect()));
}

void WebMap::paintPaths(QPainter &painter) const {
    QList<QPolygonF> parts;
    double length = 0;
    for (const MapPath &path : shown.paths) {
        parts << visiblePart(path);
        length += lengthWithin(parts.last(), rect());
    }
    // Depends on all paths together, so every part is measured before the first is drawn.
    const bool tangled = length > longestWideLines;
    for (qsizetype i = 0; i < parts.size(); ++i) {
        QColor color = toColor(shown.paths[i].color);
        QPolygonF line = parts[i];
        // A path wholly out of view has no first point to close it with.
        if (line.isEmpty()) continue;
        if (shown.paths[i].closed) {
            painter.setRenderHint(QPainter::Antialiasing, false); // the outline covers the edge
            painter.setPen(Qt::NoPen);
            painter.setBrush(QColor(color.red(), color.green(), color.blue(), 90));
            painter.drawPolygon(line);
            // drawPolyline() leaves the outline open, so the first point is repeated.
            line << QPointF(line.first());
        } else {
            color.setAlpha(210);
        }
        painter.setRenderHint(QPainter::Antialiasing);
        // Width 0 is Qt's hairline, one pixel at any scale.
        painter.setPen(QPen(color, tangled ? 0 : 2));
        painter.drawPolyline(line);
    }
}

void WebMap::paintMarker(QPainter &painter, const MapMarker &marker) const {
    const QPointF at = pixelOf(marker.place);
    if (!isNear(at, rect())) return;

    const SymbolShape &shape = symbolshape(marker.symbol);
    const QPointF half = symbolSize * QPointF(shape.rx, shape.ry);
    QPolygonF points;
    for (const QPointF &point : shape.points) points << at + symbolSize * point;
    // A white rim sets it off from a dark map.
    for (const QPen &pen : {QPen(Qt::white, 3.5), QPen(toColor(marker.color), 1.5)}) {
        painter.setPen(pen);
        // Filled shapes are white in the first pass and coloured in the second. The pens of 3.5
        // and 1.5 leave a rim of 1 pixel.
        painter.setBrush(shape.filled ? pen.brush() : QBrush());
        if (shape.form == SymbolShape::Form::Strokes)
            painter.drawLines(points);
        else if (shape.form == SymbolShape::Form::Polygon)
            painter.drawPolygon(points);
        else if (shape.form == SymbolShape::Form::Rectangle)
            painter.drawRect(QRectF(at - half, at + half));
        else
            painter.drawEllipse(at, half.x(), half.y());
    }
}

void WebMap::paintLabel(QPainter &painter, const MapMarker &marker) const {
    const QPointF at = pixelOf(marker.place);
    if (!isNear(at, rect())) return;

    QRectF box(QPointF(), fontMetrics().size(Qt::TextSingleLine, marker.name) + QSize(4, 0));
    // Starts to the right of the marker, beyond its reach, and is centred on its height.
    box.moveTopLeft(at + QPointF(markerReach, -box.height() / 2));
    painter.fillRect(box, QColor(255, 255, 255, 200));
    painter.setPen(Qt::black);
    painter.drawText(box, Qt::AlignCenter | Qt::TextSingleLine, marker.name);
}

void WebMap::paintCaption(QPainter &painter, const QString &text, Qt::Alignment edge) const {
    if (text.isEmpty()) return;
    const int flags = static_cast<int>(edge | Qt::AlignRight) | Qt::TextWordWrap;
    // Measured with the flags used for drawing, so the lines break alike. The margins of 4 and 2
    // taken off here are given back to the background, which so reaches the widget's edge.
    const QRect box = painter.boundingRect(rect().adjusted(4, 2, -4, -2), flags, text);
    painter.fillRect(box.adjusted(-4, -2, 4, 2), QColor(255, 255, 255, 210));
    painter.setPen(Qt::black);
    painter.drawText(box, flags, text);
}

// ---- Mouse and keys ----

bool WebMap::event(QEvent *event) {
    // All other events must go on to QWidget, which hands them to the handlers below.
    if (event->type() != QEvent::ToolTip) return QWidget::event(event);
    const auto *help = static_cast<QHelpEvent *>(event);
    QToolTip::showText(help->globalPos(), plainToolTip(nameAt(help->pos())), this);
    return true;
}

void WebMap::resizeEvent(QResizeEvent *) {
    if (fitted) fit();
}

void WebMap::mousePressEvent(QMouseEvent *event) { grabbed = event->position(); }

void WebMap::mouseMoveEvent(QMouseEvent *event) {
    // exchange() returns the previous position and stores the new one, so each event pans by the
    // distance since the last.
    if (event->buttons() & Qt::LeftButton) pan(event->position() - std::exchange(grabbed, event->position()));
}

void WebMap::mouseDoubleClickEvent(QMouseEvent *event) {
    // The second press of a double click arrives here and not in mousePressEvent(); without this a
    // drag that follows would start from an old position.
    grabbed = event->position();
    zoomAt(event->position(), 1);
}

void WebMap::wheelEvent(QWheelEvent *event) {
    // Fine wheels and touchpads send small angles, which add up to steps of 120: three of 50 make
    // one step and leave 30 for the next event.
    wheelAngle += event->angleDelta().y();
    if (const int steps = wheelAngle / QWheelEvent::DefaultDeltasPerStep) zoomAt(event->position(), steps);
    wheelAngle %= QWheelEvent::DefaultDeltasPerStep;
}

void WebMap::keyPressEvent(QKeyEvent *event) {
    constexpr double step = 64;
    switch (event->key()) {
    case Qt::Key_Plus:
        return zoomAt(QRectF(rect()).center(), 1);
    case Qt::Key_Minus:
        return zoomAt(QRectF(rect()).center(), -1);
    case Qt::Key_Left:
        // The arrow moves the view, so the map itself goes the other way.
        return pan({step, 0});
    case Qt::Key_Right:
        return pan({-step, 0});
    case Qt::Key_Up:
        return pan({0, step});
    case Qt::Key_Down:
        return pan({0, -step});
    default:
        // Lets QWidget ignore the key, so that it reaches the parent.
        QWidget::keyPressEvent(event);
    }
}

} // namespace spatial
