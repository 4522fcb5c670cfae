/*
 * Plots the sorted values of each column against the medians of normal order statistics, and shows
 * the same pairs in a grid and their correlation as text. columnsplot calls addcolumn for each
 * column, which adds to the graph, appends to the shared table and returns the correlation. The
 * table moves into the grid's cell function last, when all columns are in it.
 */
#include "plots/normalprobabilityform.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/probabilityplot.h"
#include "graphics/colormaps.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"
#include "windows/resulttext.h"

namespace plots {

TnormprobForm::TnormprobForm() : PlotWindow("Normal probability plot") {
    addPage("Graph");
    correlations = addText();
    graph = addGraph();
    addPage("Numbers");
    numbers = addGrid();
}

std::optional<Tcolumns> TnormprobForm::read() {
    auto columns = getnumbers();
    if (!columns) return std::nullopt;
    warnOfUnusedGroups(samplesof(*columns));
    alignrows(*columns, 1);
    return columns;
}

void TnormprobForm::startgraph(grcontext &g) {
    g.xlabeltext = "Normal order statistic medians";
    g.ylabeltext = "Sample values";
}

void TnormprobForm::columnsplot(grcontext &g) {
    const QList<Tcolumn> &columns = data().columnlist;
    g.legend = columns.size() > 1;
    int longest = 0;
    for (const Tcolumn &column : columns) longest = std::max(longest, column.n);

    std::vector<num::TarrayD> table; // medians and values in turn
    ResultText text(80);
    text << "<b>Correlation coefficient</b><br><br>";
    for (int c = 0; c < data().numcolumns; ++c) text.line(escaped(columns[c].name), addcolumn(g, c, table));
    correlations->setText(text);
    correlations->setFixedHeight(std::min(correlations->textHeight(), 150));
    autoscale(g);

    // Row 0 holds the headings. Even grid columns are medians and odd ones values, so grid column
    // 3 shows the values of data column 3 / 2 = 1, the second one. Shorter columns end in blank
    // cells.
    numbers->setTable(longest + 1, 2 * data().numcolumns,
                      [columns, table = std::move(table)](int row, int column) -> ResultCell {
                          const num::TarrayD &cells = table[static_cast<std::size_t>(column)];
                          if (row == 0) return column % 2 ? columns[column / 2].name : "NOSM";
                          if (row > cells.size()) return {};
                          return {cells[row], column % 2 ? allDigits : 6};
                      });
}

QString TnormprobForm::addcolumn(grcontext &g, int c, std::vector<num::TarrayD> &table) {
    const Tcolumn &column = data().columnlist[c];
    const Argb color = defaultcolor(c);
    addlegend(g, color, column.name);

    num::TarrayD y;
    // Remembers the row each value came from; it is sorted along with the values, so that symbols
    // and colours still belong to the right rows.
    num::TarrayI rows;
    for (int i = 1; i <= column.vec.size(); ++i) {
        if (num::isMissing(column.vec[i])) continue;
        y.push_back(column.vec[i]);
        rows.push_back(i);
    }
    num::sort2(y, num::View<int>(rows));
    const int n = y.size();
    const num::TarrayD x = normalOrderMedians(n);
    for (int i = 1; i <= n; ++i)
        addsymbol(g, Layer::Data, data().rowcolors[rows[i]], x[i], y[i], data().rowsymbols[rows[i] - 1]);
    // Comes before the early returns, because the grid expects two entries for each column, even
    // one without a correlation.
    table.insert(table.end(), {x, y});

    if (n < 2) return "N/A";
    const double sx = num::stdev(x), sy = num::stdev(y);
    // Equal values would mean dividing by zero below. The column gets no line, but its symbols and
    // table entries are already in place.
    if (sy == 0) {
        refuse("Zero standard deviation on Y");
        return "N/A";
    }
    addprobabilityline(g, Layer::Over, data().numcolumns == 1 ? red : color, x, y);
    return generalNumber(num::covariance(x, y) / (sx * sy), 4);
}

void TnormprobForm::copy() {
    // While the correlation text is the visible view, copying takes the graph that shares its
    // page.
    if (visibleView() == correlations)
        graph->copy();
    else
        AnalysisWindow::copy();
}

} // namespace plots
