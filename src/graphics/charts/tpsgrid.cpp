/*
 * Fits a spline from source to target landmarks and draws the deformed grid as one polygon per
 * cell. The graph is changed only after the fit has succeeded.
 */
#include "graphics/charts/tpsgrid.h"

#include "numerics/geometry/thinplate.h"

bool addtpsgrid(grcontext &g, num::Values x1, num::Values y1, num::Values x2, num::Values y2, bool shade,
                const GridArea &area, int gridsize, num::Context &context) {
    num::ThinPlateSpline spline;
    if (gridsize < 2 || !spline.fit(x1, y1, x2, y2, context)) return false;
    const auto grid = num::deformationgrid(spline, area.xlo, area.ylo, area.xhi, area.yhi, gridsize);

    g.colorscale = shade;
    if (shade) {
        g.colorscalemin = grid.smallest;
        g.colorscalemax = grid.largest;
    }
    // Nodes count from 1, and 10 by 10 of them enclose 81 cells.
    for (int i = 1; i < gridsize; ++i)
        for (int j = 1; j < gridsize; ++j) {
            // The corners go round the cell; row by row, the polygon would cross itself.
            const num::Point corners[] = {grid.nodes[i][j], grid.nodes[i + 1][j], grid.nodes[i + 1][j + 1],
                                          grid.nodes[i][j + 1]};
            std::vector<double> x, y;
            for (const num::Point &p : corners) {
                x.push_back(p.x);
                y.push_back(p.y);
            }
            addpolygon(g, Layer::Ground, blue, std::move(x), std::move(y), TStrokeDash::Solid,
                       {shade ? grey : 0, true, shade ? grid.expansion[i][j] : 0});
        }
    return true;
}
