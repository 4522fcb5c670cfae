/*
 * Draws grid values as a colour map, blanking a copy outside the hull while the contours get the
 * full values and the hull itself.
 */
#include "spatial/gridmap.h"

#include "graphics/charts/contours.h"
#include "graphics/viewport.h"
#include "numerics/vectors.h"

namespace spatial {

void addgridmap(grcontext &g, const MapGrid &grid, const num::TarrayDD &values, const PointPattern &hull,
                bool contours) {
    const auto [minx, maxx, miny, maxy] = grid.extent;
    num::TarrayDD map = values;
    num::TarrayD shown;
    for (int i = 1; i <= grid.rows; ++i)
        for (int j = 1; j <= grid.columns; ++j)
            if (grid.showsWithin(hull, i, j))
                shown.push_back(values[i][j]);
            else
                map[i][j] = num::missing;

    // If no cell has its middle within the hull, the range of the whole grid stands in.
    const auto [lowest, highest] = shown.empty() ? num::rangeOf(values) : num::rangeOf(shown);
    g.colorscale = true;
    g.colorscalemin = lowest;
    g.colorscalemax = highest;
    if (contours)
        addcontours(g, hasColdHotMap(g) ? black : blue, values, {minx, miny, maxx, maxy, hull}, 10, lowest,
                    highest);
    addmatrix(g, minx, miny, maxx, maxy, std::move(map), true);

    autoscale(g, Rounded::None);
    // The exact extent replaces the limits from autoscale, so these calls must follow it.
    setlinearx(g, minx, maxx);
    setlineary(g, miny, maxy);
}

} // namespace spatial
