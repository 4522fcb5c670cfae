/*
 * Shows a matrix as coloured cells, with contour lines over them on request. columnsplot finds the
 * colour range from the values that are present, adds the matrix and the contours, and fixes the
 * axes to the matrix's edges.
 */
#include "plots/matrixplotform.h"

#include "graphics/viewport.h"

#include <limits>

namespace plots {

TmatrixplotForm::TmatrixplotForm() : PlotWindow("Plot matrix") {
    graph = addGraph();
    interCheck = check("Interpolate", rebuild);
    contoursCheck = check("Contours", rebuild);
    xlabelsCheck = check("Column labels", rebuild);
    ylabelsCheck = check("Row labels", rebuild);
}

// Column 1 covers 0 to 1, so a label at 1 moves back to the middle of its column, 0.5.
void TmatrixplotForm::startgraph(grcontext &g) { g.xlabeloffset = -0.5; }

static std::vector<ContourLine> findcontours(const Tmyarray &arr, num::Task &) {
    // This must be the same rectangle that columnsplot gives to addmatrix, or the lines would not
    // lie over their cells.
    const double rows = arr.numrows, cols = arr.numcolumns;
    return contourlines(arr.arr, {0, -rows, cols, 0}, 10);
}

void TmatrixplotForm::columnsplot(grcontext &g) {
    const Tmyarray &arr = data();
    const double rows = arr.numrows, cols = arr.numcolumns;
    g.xlabels = xlabelsCheck->isChecked();
    g.M = arr.numcolumns;
    g.xlabelstringlist = arr.colnames;
    g.ylabels = ylabelsCheck->isChecked();
    g.N = arr.numrows;
    g.ylabelstringlist = arr.rownames;

    g.colorscale = g.absolutey = true;
    g.countedx = g.countedy = true;
    // The range starts inverted, so that the first value present sets both ends.
    g.colorscalemin = std::numeric_limits<double>::max();
    g.colorscalemax = std::numeric_limits<double>::lowest();
    for (int i = 1; i <= arr.numrows; ++i)
        for (const double value : arr.arr[i]) {
            if (num::isMissing(value)) continue;
            g.colorscalemin = std::min(g.colorscalemin, value);
            g.colorscalemax = std::max(g.colorscalemax, value);
        }

    addmatrix(g, 0, -rows, cols, 0, arr.arr, interCheck->isChecked());
    if (contoursCheck->isChecked())
        if (const auto *lines = prepared(contours, findcontours))
            addcontours(g, g.colorscheme == 0 ? black : blue, *lines);
    autoscale(g, Rounded::None);
    setlinearx(g, 0, cols);
    setlineary(g, -rows, 0);
}

} // namespace plots
