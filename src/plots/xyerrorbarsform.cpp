/*
 * Draws points or lines with horizontal and vertical error bars from columns that come in fours.
 * read checks the selection and aligns its rows; columnsplot takes the stored columns, sets axes
 * and titles, has addset draw one set for every four columns, and scales last, when the sets are
 * in the graph. The options ask for a rebuild, and their states are read anew in each drawing.
 */
#include "plots/xyerrorbarsform.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/pointplot.h"
#include "graphics/colormaps.h"
#include "windows/shared/likegroups.h"
#include "windows/unfitselection.h"

namespace plots {

TgraphXYerrorForm::TgraphXYerrorForm() : PlotWindow("XY graph with error bars") {
    graph = addGraph();
    group("Plot style", [this] {
        lineRadioButton = radio("Line", rebuild);
        pointsRadioButton = radio("Points", rebuild);
    });
    pointsRadioButton->setChecked(true);
    flipCheck = check("Flip axes", rebuild);
    rows = rowChecks(rebuild, "Labels", "Min. span tree");
}

std::optional<Tcolumns> TgraphXYerrorForm::read() {
    auto columns = getnumbers({EmptyColumns::WithErrors, 1}, true);
    if (!columns) return std::nullopt;
    if (columns->numcolumns % 4 != 0)
        return refuseAndClose(unfitColumns("Multiple of four columns required (x, y, x err, y err)"));
    for (int first = 0; first < columns->numcolumns; first += 4) { // the errors may be empty anywhere
        const Tcolumn &x = columns->columnlist[first], &y = columns->columnlist[first + 1];
        // Of the four columns only x and y must hold data. When both are empty the message names
        // x.
        if (x.n == 0 || y.n == 0) return refuse("No valid data in column " + (x.n == 0 ? x : y).name);
        if (x.nall != y.nall)
            return refuseAndClose(unequalLengths("Unequal number of points in x/y/xerr/yerr columns"));
    }
    alignrows(*columns, 1);
    return columns;
}

void TgraphXYerrorForm::columnsplot(grcontext &g) {
    const Tcolumns &columns = data();
    g.flipaxes = flipCheck->isChecked();
    showRolesInSets(g.flipaxes ? QStringList{"y", "x", "error of y", "error of x"}
                               : QStringList{"x", "y", "error of x", "error of y"},
                    columns);
    // Column names can title the axes of a single set only; with several sets the titles are left
    // alone.
    if (columns.numcolumns == 4) {
        g.xlabeltext = columns.columnlist[0].name;
        g.ylabeltext = columns.columnlist[1].name;
    }
    for (int k = 0; k < columns.numcolumns / 4; ++k) addset(g, k);
    autoscale(g, Rounded::Y);
}

void TgraphXYerrorForm::addset(grcontext &g, int k) const {
    const Tcolumns &columns = data();
    // Set k starts at column 4 * k, counted from 0: set 1 has x, y and the errors in columns 4 to
    // 7.
    const auto values = [&](int i) -> const num::TarrayD & { return columns.columnlist[4 * k + i].vec; };
    const num::TarrayD &x = values(0), &y = values(1), &ex = values(2), &ey = values(3);
    if (lineRadioButton->isChecked()) addpolyline(g, Layer::Data, defaultcolor(k), x, y);
    PointPlot show = rows;
    show.points = pointsRadioButton->isChecked();
    addpointplot(g, x, y, columns, show);
    if (show.points) warnOfLikeGroups(columns);

    // An error that is missing, zero or negative gives no bar; the other error of the same point
    // still gets its own.
    const auto valid = [](double error) { return error > 0 && !num::isMissing(error); };
    for (int j = 1; j <= x.size(); ++j) {
        if (num::isMissing(x[j]) || num::isMissing(y[j])) continue;
        if (valid(ex[j])) addhoribarline(g, black, x[j] - ex[j], x[j] + ex[j], y[j]);
        if (valid(ey[j])) addvertbarline(g, black, x[j], y[j] - ey[j], y[j] + ey[j]);
    }
}

} // namespace plots
