// Colours for values, series and groups.
#pragma once

#include "graphics/graphmodel.h"

// The colour at a place from 0 to 1 on the scale; white outside.
Argb color_map(int colorscheme, double place);

// The colour of a value between colorscalemin and colorscalemax; white outside.
Argb valuecolor(const grcontext &g, double value);

Argb graycolor(Argb color);

// The colour of a series or group, from 0.
Argb defaultcolor(int i);
