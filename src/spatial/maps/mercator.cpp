/*
 * Projects places onto the unit square, with y growing southwards, and deals with the wrap of x,
 * where whole numbers apart mean the same place.
 */
#include "spatial/maps/mercator.h"

#include "spatial/directional/directions.h"

namespace spatial {

using std::numbers::pi;

QPointF toMercator(const LatLon &place) {
    const double y = 0.5 - std::asinh(std::tan(place.lat * radiansPerDegree)) / (2 * pi);
    return {0.5 + reducedLongitude(place.lon) / 360, std::clamp(y, 0.0, 1.0)};
}

double mercatorLatitude(double y) { return std::atan(std::sinh(2 * pi * (0.5 - y))) / radiansPerDegree; }

QPointF nearestCopy(const QPointF &point, double x) {
    // From x = 0.05, the point 0.95 moves to -0.05.
    return {point.x() + std::round(x - point.x()), point.y()};
}

QRectF mercatorBounds(QList<QPointF> points) {
    const auto [top, bottom] = std::ranges::minmax(points, {}, &QPointF::y);
    std::ranges::sort(points, {}, &QPointF::x);
    double left = points.first().x(), width = points.last().x() - left;
    // Leaves out the widest gap between neighbours: 0.1, 0.2 and 0.9 span 0.8, but starting from
    // 0.9 only 0.3, up to 1.2.
    for (qsizetype i = 1; i < points.size(); ++i)
        if (const double around = 1 - (points[i].x() - points[i - 1].x()); around < width) {
            left = points[i].x();
            width = around;
        }
    return {left, top.y(), width, bottom.y() - top.y()};
}

} // namespace spatial
