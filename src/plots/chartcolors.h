// The colours of slices, stacked series and tiles.
#pragma once

#include "document/argb.h"

namespace plots {

inline Argb chartcolor(int i) { // from 0
    constexpr Argb colors[] = {0xFF808080, 0xFF0000FF, 0xFFFFA500, 0xFF90EE90, 0xFFFFC0CB,
                               0xFFA52A2A, 0xFF800080, 0xFFFFFF00, 0xFFFF0000};
    return colors[i % 9];
}

} // namespace plots
