// The colours of slices, stacked series and tiles.
#pragma once

#include "graphics/palette.h"

namespace plots {

inline Argb chartcolor(int i) { // from 0
    static const std::vector<Argb> colors =
        withfurthershades({0xFF808080, 0xFF0000FF, 0xFFFFA500, 0xFF90EE90, 0xFFFFC0CB, 0xFFA52A2A, 0xFF800080,
                           0xFFFFFF00, 0xFFFF0000});
    return colors[static_cast<std::size_t>(i) % colors.size()];
}

} // namespace plots
