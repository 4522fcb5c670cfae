// The Web Mercator projection: the world is a square of side 1, from 180 degrees west and 85.05 north.
#pragma once

#include "spatial/maps/geodesy.h"

#include <QList>
#include <QRectF>

namespace spatial {

QPointF toMercator(const LatLon &place); // what is nearer to a pole lies on the edge
double mercatorLatitude(double y);

// The same place in the copy of the world that is nearest to this x.
QPointF nearestCopy(const QPointF &point, double x);

// The narrowest rectangle around at least one point; it may reach across the date line.
QRectF mercatorBounds(QList<QPointF> points);

} // namespace spatial
