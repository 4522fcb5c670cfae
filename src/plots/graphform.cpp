/*
 * Plots each column of numbers against its row number as a line, symbols, bars, steps or stems.
 * columnsplot copies the check boxes into the graph, calls addseries for each column and sets the
 * scales afterwards. addseries transforms a copy of the values, so data() stays as it was read.
 */
#include "plots/graphform.h"

#include "graphics/charts/charts.h"
#include "graphics/colormaps.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"
#include "plots/series.h"

namespace plots {

TgraphForm::TgraphForm() : PlotWindow("Graph") {
    graph = addGraph();
    typeComboBox = choice<PlotStyle>("Plot style",
                                     {{"Line", Line},
                                      {"Points", Points},
                                      {"Line+points", LineAndPoints},
                                      {"Barchart", Barchart},
                                      {"Steps", Steps},
                                      {"Stems", Stems}},
                                     rebuild);
    flipCheck = check("Flip axes", rebuild);
    logCheck = check("Log Y", rebuild);
    avgCheck = check("3-point average", rebuild);
    xlabelsCheck = check("Row labels", rebuild);
}

std::optional<Tcolumns> TgraphForm::read() {
    auto columns = getnumbers();
    if (columns) alignrows(*columns, 1);
    return columns;
}

void TgraphForm::columnsplot(grcontext &g) {
    const Tcolumns &columns = data();
    g.flipaxes = flipCheck->isChecked();
    g.xlabels = xlabelsCheck->isChecked();
    g.M = columns.numrows;
    g.xlabelstringlist = columns.rownames;
    g.legend = columns.numcolumns > 1;
    if (!g.legend) g.title = columns.columnlist[0].name;
    // A label is filled in only when empty and cleared only while it still equals this generated
    // text, so a label with other wording survives switching Log Y on and off.
    const QString logarithms = logtitle(g.legend ? "y" : g.title);
    if (logCheck->isChecked() && g.ylabeltext.isEmpty()) g.ylabeltext = logarithms;
    if (!logCheck->isChecked() && g.ylabeltext == logarithms) g.ylabeltext.clear();

    for (int c = 1; c <= columns.numcolumns; ++c) addseries(g, c);
    autoscale(g, Rounded::Y);
    // Bars stand around their row numbers, so five rows get an axis from 0 to 6. This replaces the
    // x range of autoscale and has to follow it.
    if (typeComboBox->value() == Barchart) setlinearx(g, 0, columns.numrows + 1);
}

void TgraphForm::addseries(grcontext &g, int c) const {
    const Tcolumn &column = data().columnlist[c - 1];
    const Argb color = defaultcolor(c - 1);
    addlegend(g, color, column.name);
    num::TarrayD y = column.vec;
    // The order matters: with both boxes checked this is the average of the logarithms, not the
    // logarithm of the average.
    if (logCheck->isChecked()) takelogarithms(y);
    if (avgCheck->isChecked()) average3(y);

    switch (typeComboBox->value()) {
    case Line:
        return addindexline(g, color, y);
    case LineAndPoints:
        addindexline(g, color, y);
        [[fallthrough]];
    case Points:
        return addindexsymbols(g, color, y, data().rowsymbols);
    case Barchart:
        return addbars(g, color, y, 1, c, data().numcolumns);
    case Steps:
        return addsteps(g, color, y);
    case Stems:
        return addstems(g, color, y);
    }
}

} // namespace plots
