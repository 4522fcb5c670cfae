// Paths with far more points than the screen has pixels.
#pragma once

#include <QImage>
#include <QPolygonF>

#include <vector>

// Of the points that follow each other within half a pixel column or row only the first, the last and the two
// extreme ones (M4: Jugel et al. 2014). Within `seen`, at `ratio` pixels to a unit, the path looks the same.
std::vector<QPointF> thinned(const std::vector<QPointF> &points, const QRectF &seen, double ratio);

// A picture of that size with the colour inside the polygon (even-odd rule), else transparent. QPainter's
// time for this grows with the square of the number of spikes.
QImage polygonimage(const QPolygonF &corners, QSize size, QRgb color);
