// Texts that keep their place at a point, unlike the labels that placelabels moves.
#pragma once

#include "graphics/render/marks.h"

// TxtRight, TxtCenter, and a Txt that has a distance `r` in pixels and a direction `a1` (see addsidetext).
bool isfixedtext(const grobject &item);

// In the axes' coordinates: the point that a level text names, wherever it has moved.
QPointF namedpoint(const grcontext &g, const grobject &item);

struct TextPlace {
    QPointF top;
    TextMark::Anchor anchor;
};
TextPlace fixedplace(const grcontext &g, const grobject &item, double lineheight);
