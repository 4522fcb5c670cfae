#include "spatial/gridmap.h"

#include "graphics/charts/contours.h"
#include "graphics/viewport.h"

namespace spatial {

std::pair<double, double> valueRange(const num::TarrayDD &values) {
    const auto [lowest, highest] = std::minmax_element(values.data(), values[values.rows()].end());
    return {*lowest, *highest};
}

void addgridmap(grcontext &g, const MapGrid &grid, num::TarrayDD values, const PointPattern &hull,
                bool contours) {
    const auto [minx, maxx, miny, maxy] = grid.extent;
    g.colorscale = true;
    std::tie(g.colorscalemin, g.colorscalemax) = valueRange(values);
    if (contours) addcontours(g, values, {minx, miny, maxx, maxy, hull}, 10, hasColdHotMap(g) ? black : blue);
    for (int i = 1; i <= grid.rows; ++i)
        for (int j = 1; j <= grid.columns; ++j)
            if (!grid.showsWithin(hull, i, j)) values[i][j] = num::missing;
    addmatrix(g, std::move(values), 0, minx, miny, maxx, maxy, 0, true);

    autoscale(g, false, false);
    setlinearx(g, minx, maxx);
    setlineary(g, miny, maxy);
}

} // namespace spatial
