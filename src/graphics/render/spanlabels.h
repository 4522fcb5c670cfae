// The names of stretches along the left and upper edge of a figure, as of a mosaic's tiles. They run along
// their edge as long as all fit their stretches; else they are turned to point away from it, and moved apart.
#pragma once

#include "graphics/render/drawing.h"

TurnedSpans turnedspans(const grcontext &g, const QFontMetricsF &font);
bool isturnedspan(const grcontext &g, const grobject &item);

QSizeF roomforspans(const grcontext &g, const QFontMetricsF &font); // in the left and the top margin
void drawturnedspans(const Drawing &drawing);
