#include "spatial/gridmap.h"

#include "graphics/charts/contours.h"
#include "graphics/viewport.h"
#include "numerics/vectors.h"

namespace spatial {

void addgridmap(grcontext &g, const MapGrid &grid, num::TarrayDD values, const PointPattern &hull,
                bool contours) {
    const auto [minx, maxx, miny, maxy] = grid.extent;
    g.colorscale = true;
    const auto [lowest, highest] = num::rangeOf(values);
    g.colorscalemin = lowest;
    g.colorscalemax = highest;
    if (contours) addcontours(g, hasColdHotMap(g) ? black : blue, values, {minx, miny, maxx, maxy, hull}, 10);
    for (int i = 1; i <= grid.rows; ++i)
        for (int j = 1; j <= grid.columns; ++j)
            if (!grid.showsWithin(hull, i, j)) values[i][j] = num::missing;
    addmatrix(g, minx, miny, maxx, maxy, std::move(values), true);

    autoscale(g, Rounded::None);
    setlinearx(g, minx, maxx);
    setlineary(g, miny, maxy);
}

} // namespace spatial
