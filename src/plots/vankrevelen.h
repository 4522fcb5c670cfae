#pragma once

#include "graphics/graphmodel.h"

namespace plots {

// The three kerogen zones of a Van Krevelen diagram: hydrogen index against oxygen index.
void addvankrevelen(grcontext &g);

} // namespace plots
