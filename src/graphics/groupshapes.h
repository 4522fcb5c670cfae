// The convex hull and the concentration ellipse of a group of points. Both belong to the plane that the graph
// shows: on logarithmic axes they are those of the logarithms.
#pragma once

#include "graphics/graphmodel.h"

#include <optional>

void addconvexhull(grcontext &g, Argb color, num::Values x, num::Values y); // none for points on one line
void addgroupellipse(grcontext &g, Argb color, num::Values x, num::Values y);

inline bool isgroupshape(const grobject &item) { return !item.detail().group.empty(); }

// The shape on the graph's present axes: a hull in data units, an ellipse in those of the axes.
std::optional<grobject> onpresentaxes(const grcontext &g, const grobject &shape);
