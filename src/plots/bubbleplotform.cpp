/*
 * Plots three columns as bubbles: the first two give the position, the third the size or, with the
 * colour map, the colour. Rows lacking one of the values are marked as missing in both coordinates
 * before bubblesOf chooses the rows to draw and their sizes. Labels, spanning tree and ellipses
 * then work on the same marked coordinates.
 */
#include "plots/bubbleplotform.h"

#include "graphics/charts/pointplot.h"
#include "graphics/colormaps.h"
#include "plots/series.h"
#include "windows/unfitselection.h"

#include <algorithm>

namespace plots {

// The length of the linear horizontal axis that these points get.
static double axisLength(grcontext g, num::Values x, num::Values y, const num::TarrayI &rows) {
    // The graph came by value, so the points added here to find the range never reach the real
    // one.
    g.logx = false;
    for (const int i : rows) addpoint(g, Layer::Data, black, x[i], y[i]);
    autoscale(g);
    return g.xscaleend - g.xscalestart;
}

TbubbleplotForm::TbubbleplotForm() : PlotWindow("Bubble plot") {
    graph = addGraph();
    flipCheck = check("Flip axes", rebuild);
    bubbleComboTrackBar = slider("Bubble size", {0, 100, 50, 0.1}, rebuild);
    subtractCheck = check("Subtract minimum", rebuild);
    ellipseCheck = check("95% ellipses", rebuild);
    mstCheck = check("Min. span tree", rebuild);
    labelsCheck = check("Row labels", rebuild);
    colorCheck = check("Color map", rebuild);
}

std::optional<Tmyarray> TbubbleplotForm::read() {
    auto arr = getarray(byPlaceWithGroups);
    // An empty result passes through unchanged; only a selection with another number of columns is
    // refused here.
    if (arr && arr->numcolumns != 3) return refuse(unfitColumns("3 columns required"));
    return arr;
}

void TbubbleplotForm::columnsplot(grcontext &g) {
    const Tmyarray &arr = data();
    const bool colormapped = colorCheck->isChecked();
    // Has no effect with the colour map, for which bubblesOf gets true either way.
    subtractCheck->setEnabled(!colormapped);
    g.flipaxes = flipCheck->isChecked();
    showRoles({g.flipaxes ? "y" : "x", g.flipaxes ? "x" : "y", colormapped ? "color" : "size"}, arr.colnames);
    g.xlabeltext = arr.colnames[0];
    g.ylabeltext = arr.colnames[1];

    num::TarrayD x = arr.arr.column(1), y = arr.arr.column(2), z = arr.arr.column(3);
    const num::TarrayD known = knownvalues(z);
    // Without a known value there is no minimum to dereference.
    if (known.empty()) return;
    // Taken from all known values of the third column, also those of rows left out below for lack
    // of a position.
    const auto [zmin, zmax] = std::minmax_element(known.begin(), known.end());
    g.colorscale = colormapped;
    g.colorscalemin = *zmin;
    g.colorscalemax = *zmax;

    // Only rows that have all three values are points.
    for (int i = 1; i <= arr.numrows; ++i)
        if (num::isMissing(x[i]) || num::isMissing(y[i]) || num::isMissing(z[i])) x[i] = y[i] = num::missing;
    const auto [rows, share, scale, radii] =
        bubblesOf(x, z, colormapped || subtractCheck->isChecked(), bubbleComboTrackBar->value());
    if (rows.empty()) return;

    // Coloured bubbles share one size in pixels: a share of 0.2 gives 30 times the scale, and 0.01
    // gives the least, 3 times. The others have radii relative to the axis: 0.05 on an axis of
    // length 40 is 2.
    const double axis = axisLength(g, x, y, rows), pixels = scale * std::max(3.0, 150 * share);
    for (const int i : rows) {
        if (colormapped)
            addbubble(g, valuecolor(g, z[i]), x[i], y[i], pixels,
                      {.fillColor = valuecolor(g, z[i]), .colormapped = true, .fillValue = z[i]});
        else
            addbubble(g, arr.rowcolors[i], x[i], y[i], radii[i] * axis);
    }
    addlabels(g, blue, x, y, arr.rownames, labelsCheck->isChecked());
    if (mstCheck->isChecked()) addmst(g, x, y);
    if (ellipseCheck->isChecked()) addgroupellipses(g, arr.rowcolors, x, y, arr.group1nums);
    autoscale(g);
}

} // namespace plots
