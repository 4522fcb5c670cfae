/*
 * Draws the parts of a stereonet, scaling points and arcs from the net of radius 1 to netRadius.
 * Densities cover the whole square around the net, so the map is masked to a disc and contour
 * lines are cut at the circle.
 */
#include "spatial/directional/stereonet.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/contours.h"
#include "numerics/vectors.h"
#include "spatial/gridmap.h"

#include <cmath>

namespace spatial {

namespace {

// Cuts the line into the pieces that lie inside the net.
void CLineOut(grcontext &g, const ContourLine &line, Argb color) {
    ContourLine piece;
    const auto endPiece = [&] {
        if (!piece.x.empty()) addpolyline(g, Layer::Data, color, piece.x, piece.y);
        piece = {};
    };
    for (std::size_t i = 1; i < line.x.size(); ++i) {
        const double x = line.x[i - 1], y = line.y[i - 1], dx = line.x[i] - x, dy = line.y[i] - y;
        const auto add = [&](double share) {
            piece.x.push_back(x + share * dx);
            piece.y.push_back(y + share * dy);
        };
        // Solves for the shares of the segment at which its line crosses the circle. From (0, 0)
        // to (180, 0) nearest is 0 and half 0.5, so the line enters at -0.5 and leaves at 0.5; the
        // piece runs from the start to (90, 0) and ends there.
        const double squared = dx * dx + dy * dy, nearest = -(x * dx + y * dy) / squared;
        const double half = std::sqrt(nearest * nearest + (netRadius * netRadius - x * x - y * y) / squared);
        const double enters = nearest - half, leaves = nearest + half; // NaN when it misses the circle
        // Comparisons with NaN are false, so a segment that misses the circle adds nothing.
        if (enters < 1 && leaves > 0) {
            if (piece.x.empty()) add(std::max(enters, 0.0));
            add(std::min(leaves, 1.0));
        }
        // Written with a negation so that NaN ends the piece too, which `leaves < 1` would not do.
        if (!(leaves >= 1)) endPiece();
    }
    endPiece();
}

} // namespace

void DrawNetFrame(grcontext &g) {
    constexpr double outer = netRadius + 3;
    addellipse(g, Layer::Data, black, 0, 0, netRadius, netRadius, 0, Opacity::Partial);
    for (const int side : {-1, 1}) {
        addline(g, Layer::Data, black, side * netRadius, 0, side * outer, 0);
        addline(g, Layer::Data, black, 0, side * netRadius, 0, side * outer);
    }
}

void addnetpoint(grcontext &g, Argb color, const num::Point &at, const QString &symbol, const QString &name,
                 bool labelled) {
    addsymbol(g, Layer::Over, color, netRadius * at.x, netRadius * at.y, symbol);
    addtext(g, Layer::Over, blue, netRadius * at.x, netRadius * at.y, name, labelled);
}

void addnetarc(grcontext &g, Argb color, const std::vector<num::Point> &arc) {
    std::vector<double> x, y;
    for (const num::Point &point : arc) {
        x.push_back(netRadius * point.x);
        y.push_back(netRadius * point.y);
    }
    addpolyline(g, Layer::Data, color, std::move(x), std::move(y));
}

void addnetcross(grcontext &g, Argb color, const num::Point &at) {
    const double x = netRadius * at.x, y = netRadius * at.y;
    addline(g, Layer::Over, color, x - 5, y, x + 5, y);
    addline(g, Layer::Over, color, x, y - 5, x, y + 5);
}

void mapGrid(grcontext &g, const num::TarrayDD &density) {
    addmatrix(g, -netRadius, -netRadius, netRadius, netRadius, density, true, MatrixMask::Disc);
    // The colour scale spans the nodes of the whole square, including those in the corners that
    // the mask hides.
    const auto [lowest, highest] = num::rangeOf(density);
    g.colorscalemin = lowest;
    g.colorscalemax = highest;
}

void ContourGrid(grcontext &g, const num::TarrayDD &density, Argb color) {
    // A peak of 7.3 gives 3 levels between 0 and 8, thus 2, 4 and 6; below 2 there are none.
    const int levels = static_cast<int>(num::rangeOf(density).upper / 2);
    // The edge of the cells around the outer nodes.
    const double edge = netRadius * density.rows() / (density.rows() - 1);
    // With 70 rows the edge is at 91.3, half a cell beyond the outer nodes, which thereby fall on
    // the net's radius of 90.
    for (const ContourLine &line :
         contourlines(density, {-edge, -edge, edge, edge}, levels, 0, 2.0 * (levels + 1)))
        CLineOut(g, line, color);
}

} // namespace spatial
