// The axes of graphs of taxa or wells, after autoscale.
#pragma once

#include "graphics/graphmodel.h"

namespace stratigraphy {

// Values that are all equal would leave no range to draw in.
inline void widenEmptyAxes(grcontext &g) {
    const auto widen = [](double &start, double &end) {
        if (start != end) return;
        start -= 1;
        end += 1;
    };
    widen(g.xscalestart, g.xscaleend);
    widen(g.yscalestart, g.yscaleend);
    setscale(g);
}

// The names stand at x = 1, 2, ..., with a free place on either side.
inline void setCategoryAxis(grcontext &g, const QStringList &names) {
    g.xlabels = true;
    g.xlabelstringlist = names;
    g.M = static_cast<int>(names.size());
    g.xscalestart = 0;
    g.xscaleend = g.M + 1;
    widenEmptyAxes(g);
}

} // namespace stratigraphy
