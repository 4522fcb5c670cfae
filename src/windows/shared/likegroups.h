// For plots of the sheet's rows: a line that says how to tell their groups apart, while all rows look alike.
#pragma once

#include "windows/notices.h"

#include <algorithm>
#include <functional>

// `rows` is the Tmyarray or Tcolumns that is drawn.
template <class Rows> void warnOfLikeGroups(const Rows &rows) {
    const auto differ = [](const auto &looks) {
        return std::adjacent_find(looks.begin(), looks.end(), std::not_equal_to<>()) != looks.end();
    };
    if (rows.numgroups1 > 1 && !differ(rows.rowcolors) && !differ(rows.rowsymbols))
        notice("Colours of groups: Edit > Row colors/symbols, then choose this command again");
}
