// Where a graph's data stand in its picture, in logical pixels.
#pragma once

#include "graphics/graphmodel.h"

#include <QPointF>

#include <optional>
#include <utility>

// Coordinates on a logarithmic axis become log10 of themselves; the routines below take such coordinates.
QPointF axisPoint(const grcontext &g, double x, double y);
QPointF dataPoint(const grcontext &g, double x, double y); // the way back

QPointF toscreen(const grcontext &g, double x, double y);
inline QPointF toscreen(const grcontext &g, QPointF p) { return toscreen(g, p.x(), p.y()); }

// Pixels to a unit of a bubble's radius. A logarithmic axis has no such unit: there the whole linear axis
// gives it.
double bubblescale(const grcontext &g);

bool emptyviewport(const grcontext &g); // also when the picture is smaller than its margins

// After autoscale, a window's own range for the axis that the items' x or y run along; an end that isn't
// given stays. An axis that the user made logarithmic keeps its range.
void setlinearx(grcontext &g, std::optional<double> start, std::optional<double> end = {});
void setlineary(grcontext &g, std::optional<double> start, std::optional<double> end = {});

std::pair<double, double> xrange(const grcontext &g); // what is in view, in data units

// One unit spans as many pixels on x as on y: the shorter range grows about its centre.
void equalscales(grcontext &g);

// Shows the bounds of all items, and around them that share of the longer side. A map or shape ends with this
// and `equalscales`, in a square view.
void scalewithmargin(grcontext &g, double share);

// A point on the edge is inside; one that is not a number is outside.
bool outsideview(const grcontext &g, double x, double y);
inline bool outsideview(const grcontext &g, QPointF p) { return outsideview(g, p.x(), p.y()); }

// Both ends lie beyond the same edge.
bool lineoutside(const grcontext &g, QPointF from, QPointF to);

// Cuts the segment to the viewport; one that passes beyond a corner ends outside.
void clipline(const grcontext &g, QPointF &from, QPointF &to);
