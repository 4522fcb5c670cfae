// The names at the ends of curves.
#pragma once

#include "graphics/graphmodel.h"

// After autoscale, for a graph whose only texts are such names: widens the viewport for them and moves them
// apart. When they have no room, a legend takes their place.
void spreadcurvenames(grcontext &g);
