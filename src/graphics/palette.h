// Colours that tell many things apart.
#pragma once

#include "document/argb.h"

#include <vector>

// The palette, and behind it as many further shades as make 256 colours. Each is as unlike those before it
// and white paper as can be (Glasbey et al. 2007).
std::vector<Argb> withfurthershades(std::vector<Argb> palette);
