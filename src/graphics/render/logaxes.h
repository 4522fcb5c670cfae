// Items on logarithmic axes, where 0 and negative values have no place.
#pragma once

#include "graphics/render/drawing.h"

// Such points are left out, and curves break there. Bars, level lines and areas start at the axis's edge.
void drawpositivepart(const Drawing &drawing, const grobject &item);
