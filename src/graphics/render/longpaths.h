// Paths with far more points than the screen has pixels.
#pragma once

#include <QImage>
#include <QPolygonF>

#include <vector>

// Of the points that follow each other within half a pixel column or row only the first, the last and the two
// extreme ones (M4: Jugel et al. 2014). Within `seen`, at `ratio` pixels to a unit, the path looks the same.
std::vector<QPointF> thinned(const std::vector<QPointF> &points, const QRectF &seen, double ratio);

// A long path for the files, which are enlarged later: thinned as for eight times the pixels, and without the
// points that lie within a twentieth of a pixel of a straight line between others. A short one stays as it
// is.
std::vector<QPointF> filepath(const std::vector<QPointF> &points, const QRectF &seen);

inline constexpr std::size_t manyPoints = 1000; // from here on a path is long

// A picture of that size with the colour inside the polygon (even-odd rule), else transparent. QPainter's
// time for this grows with the square of the number of spikes.
QImage polygonimage(const QPolygonF &corners, QSize size, QRgb color);
