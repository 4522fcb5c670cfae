#pragma once

#include "graphics/graphmodel.h"

// Counter-clockwise, in eighths of a turn.
enum class Side { Right, AboveRight, Above, AboveLeft, Left, BelowLeft, Below, BelowRight };

// A text on that side of its point, whatever else stands there. In a graph without frame and axes the margins
// grow to hold it.
void addsidetext(grcontext &g, Layer layer, Argb color, QPointF point, Side side, const QString &text);
