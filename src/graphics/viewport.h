// Where a graph's data stand in its picture, in logical pixels.
#pragma once

#include "graphics/graphmodel.h"

#include <QPointF>

// Coordinates on a logarithmic axis become log10 of themselves; the routines below take such coordinates.
QPointF axisPoint(const grcontext &g, double x, double y);

QPointF toscreen(const grcontext &g, double x, double y);
inline QPointF toscreen(const grcontext &g, QPointF p) { return toscreen(g, p.x(), p.y()); }

bool emptyviewport(const grcontext &g); // also when the picture is smaller than its margins

// A point on the edge is inside; one that is not a number is outside.
bool outsideview(const grcontext &g, double x, double y);
inline bool outsideview(const grcontext &g, QPointF p) { return outsideview(g, p.x(), p.y()); }

// Both ends lie beyond the same edge.
bool lineoutside(const grcontext &g, QPointF from, QPointF to);

// Cuts the segment to the viewport; one that passes beyond a corner may stay partly outside.
void clipline(const grcontext &g, QPointF &from, QPointF &to);
