/*
 * Clips a path in four passes, one for each side of the window: each pass takes the polygon the
 * one before it left and keeps what lies inside its own edge.
 */
#include "spatial/maps/clippedpath.h"

namespace spatial {

namespace {

// depth(point): how far it lies inside the edge.
template <class Depth> QPolygonF insideEdge(const QPolygonF &path, bool closed, Depth depth) {
    QPolygonF kept;
    for (qsizetype i = 0; i < path.size(); ++i) {
        // An open path has no step into its first point, so from equals to there and no crossing
        // arises.
        const QPointF to = path[i], from = i > 0 ? path[i - 1] : closed ? path.last() : to;
        // Depths -2 and 6 cut the step at 2/8 of its length.
        if ((depth(from) < 0) != (depth(to) < 0))
            kept << from + (to - from) * (depth(from) / (depth(from) - depth(to)));
        if (depth(to) >= 0) kept << to;
    }
    return kept;
}

} // namespace

QPolygonF clippedPath(QPolygonF path, bool closed, const QRectF &window) {
    path = insideEdge(path, closed, [&](QPointF p) { return p.x() - window.left(); });
    path = insideEdge(path, closed, [&](QPointF p) { return window.right() - p.x(); });
    path = insideEdge(path, closed, [&](QPointF p) { return p.y() - window.top(); });
    return insideEdge(path, closed, [&](QPointF p) { return window.bottom() - p.y(); });
}

} // namespace spatial
