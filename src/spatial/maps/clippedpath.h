// Cuts a path to a rectangle (Sutherland & Hodgman 1974). What lies outside is replaced by lines along the
// edges.
#pragma once

#include <QPolygonF>

namespace spatial {

QPolygonF clippedPath(QPolygonF path, bool closed, const QRectF &window);

} // namespace spatial
