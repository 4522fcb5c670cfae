// The shapes of the 16 point symbols, about (0, 0) with y downwards, in units of the symbol size s.
#pragma once

#include "graphics/grobject.h"

#include <QPointF>

#include <span>

struct SymbolShape {
    enum class Form { Strokes, Polygon, Rectangle, Circle, Oval };

    Form form;
    bool filled;                       // else outlined
    double rx = 0, ry = 0;             // half the width and height of a rectangle, circle or oval
    std::span<const QPointF> points{}; // corners of a polygon, or the two ends of each stroke
};

inline bool ispointsymbol(otype kind) {
    return (kind >= otype::Dot && kind <= otype::Oval)
        || (kind >= otype::Filledtri && kind <= otype::Filldiamond);
}

const SymbolShape &symbolshape(otype pointsymbol);
