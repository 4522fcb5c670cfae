/*
 * Shows the correlations of all column pairs as a grid and as a plot. compute runs
 * correlateColumns in a task and stores its table; filltable and columnsplot read that table, so
 * it must be replaced before either is called. Changing the statistic recomputes, a plot option
 * redraws, and a new table format refills the grid unless it needs permutations that have not been
 * run. plotted decides which cells appear, and addcell draws them.
 */
#include "univariate/correlation/correlationform.h"

#include "dialogs/dialogs.h"
#include "document/wording.h"
#include "graphics/colormaps.h"
#include "windows/unfitselection.h"

#include <numbers>

namespace univariate {

namespace {

// Beyond this a cell is too small for a symbol or a name above it, and the symbols would fill the memory.
constexpr int mostColumnsWithSymbols = 500;

double shownp(const num::PairwiseTests &tests, int i, int j, bool bonferroni) {
    return bonferroni ? tests.bonferroni(i, j) : tests.p(i, j);
}

} // namespace

TcorrelationForm::TcorrelationForm() : Analysis("Correlation") {
    using enum CorrelationKind;
    const Effect redraw = redraws(&TcorrelationForm::columnsplot);
    addPage("Table");
    corrGrid = addGrid();
    corrGroup = radios<CorrelationKind>("Correlation statistic",
                                        {{"Linear r (Pearson)", pearson},
                                         {"Spearman's D", spearmanD},
                                         {"Spearman's rs", spearmanRs},
                                         {"Kendall's tau", kendall},
                                         {"Polyserial rho", polyserial},
                                         {"Partial linear", partial}},
                                        recomputes());
    tableGroup = radios<Format>("Table format",
                                {{"Statistic \\ p(uncorr)", Format::statisticAndp},
                                 {"Statistic", Format::statistic},
                                 {"p(uncorr)", Format::p},
                                 {"Permutation p", Format::permutationp}},
                                recomputes(&TcorrelationForm::changeFormat));
    // Both views use the corrected p, the plot for its significance marks.
    bonfCheck = check("Bonferroni correction", redraws([this] {
                          filltable();
                          columnsplot();
                      }));
    addPage("Plot");
    graph = addGraph();
    graph->setSquare(true);
    sigGroup = radios<Marks>("Significance",
                             {{"p>0.05 crossed", Marks::crossed},
                              {"p>0.05 blank", Marks::blank},
                              {"p<0.05 boxed", Marks::boxed},
                              {"None", Marks::none}},
                             redraw)
                   .initially(Marks::none);
    diagonalCheck = check("Main diagonal", redraw).checked();
    lowerCheck = check("Lower triangle", redraw).checked();
    ellipseCheck = check("Ellipses", redraw);
    resize(1080, 560); // for eight columns
}

std::optional<Tmyarray> TcorrelationForm::read() {
    auto arr = getarray();
    if (arr && (arr->numrows < 3 || arr->numcolumns < 2))
        return refuse(unfitColumns("At least 3 rows and 2 columns required"));
    return arr;
}

void TcorrelationForm::compute() {
    const Unknowns unknowns = unknownsOf(data());
    // Same condition as in correlateColumns, where two columns fall back to Pearson and rows need
    // not be complete.
    const bool completeRows = corrGroup->value() == CorrelationKind::partial && data().numcolumns > 2;
    // Counts the rows left after dropping incomplete ones: 12 rows with 7 incomplete leave 5, too
    // few for 5 columns.
    if (completeRows && unknowns.values > 0 && data().numrows - unknowns.rows <= data().numcolumns)
        throw Refusal{tooFewLeft("Partial correlation needs more rows than columns", unknowns)};
    const QString leftOut =
        completeRows ? rowsLeftOut(unknowns) : unknownValues(unknowns, "left out of each pair of columns");
    // Permutations are run just when their format is shown, because each pair takes 9999 shuffles.
    const bool permute = tableGroup->value() == Format::permutationp;
    run(
        [kind = corrGroup->value(), permute, leftOut](const Tmyarray &arr, num::Task &task) {
            notice(task, leftOut);
            return correlateColumns(arr.arr, kind, permute, task);
        },
        [this, permute, newData = hasNewData()](CorrelationTable result) {
            if (corrGroup->value() == CorrelationKind::polyserial && !result.complaint)
                showRoles({"measurements", "ordered classes"}, data().colnames);
            // Shared and const, since the grid's cell function holds a pointer of its own; a later
            // result then cannot change or free the table it reads.
            table = std::make_shared<const CorrelationTable>(std::move(result));
            haveperm = permute;
            // A fresh graph is set up for new data alone, so a mere change of statistic keeps the
            // existing one.
            if (newData) {
                grcontext &g = graph->newgraph();
                g.xlabels = g.ylabels = g.colorscale = g.filledpoly = true;
                g.grid = data().numcolumns <= mostColumnsWithSymbols;
                g.colorscalemin = -1;
                g.colorscalemax = 1;
                g.colorscheme = 4; // Correlation
            }
            filltable();
            columnsplot();
            // Reported last, after the grid and the plot have been redrawn without values.
            if (table->complaint) dialogs().error(table->complaint);
        });
}

void TcorrelationForm::changeFormat() {
    // The stored table has no permutation p values yet, so a refill is not enough.
    if (tableGroup->value() == Format::permutationp && !haveperm) return compute();
    if (!hasResults()) return;
    filltable();
    keep(); // else a failure would take the format for a new method, which has no results yet
}

void TcorrelationForm::filltable() {
    const auto cellAt = [table = table, format = tableGroup->value(),
                         bonferroni = bonfCheck->isChecked()](int i, int j) -> ResultCell {
        if (i == j || table->complaint) return {};
        // The combined format splits at the diagonal, with the statistic where i > j and p where i
        // < j.
        if (format == Format::statistic || (format == Format::statisticAndp && i > j))
            return table->tests.statistic(i, j);
        return shownp(format == Format::permutationp ? table->permuted : table->tests, i, j, bonferroni);
    };
    corrGrid->setPairs(data().colnames, cellAt);
}

void TcorrelationForm::columnsplot() {
    grcontext &g = graph->begin();
    // g.N must be set before addcell runs, which uses it to count rows from the top.
    const int n = g.N = data().numcolumns;
    g.ylabelstringlist = data().colnames;
    g.xlabeloffset = n - 0.5;
    const bool symbols = n <= mostColumnsWithSymbols;
    for (int column = 1; column <= n && symbols; ++column)
        addtoplabel(g, black, column - 0.5, n - 1, data().colnames[column - 1]);

    num::TarrayDD cells(n, n);
    for (int column = 1; column <= n; ++column)
        for (int row = 1; row <= n; ++row) {
            const auto r = plotted(column, row);
            cells[row][column] = r.value_or(num::missing);
            if (r && symbols) addcell(g, column, row, *r);
        }
    // Large tables are drawn as one matrix; missing values mark the cells that plotted left out.
    if (!symbols) addmatrix(g, 0, 0, n, n, std::move(cells), false);
    g.xscalestart = g.yscalestart = 0;
    g.xscaleend = g.yscaleend = n;
    setscale(g);
    graph->draw();
}

std::optional<double> TcorrelationForm::plotted(int column, int row) const {
    // Row 1 is at the top, so row > column is the lower triangle.
    if (table->complaint || (row > column && !lowerCheck->isChecked())) return std::nullopt;
    if (row == column) return diagonalCheck->isChecked() ? std::optional(1.0) : std::nullopt;
    if (std::isnan(table->tests.statistic(row, column))) return std::nullopt;
    if (sigGroup->value() == Marks::blank && plottedp(column, row) > num::significanceLevel)
        return std::nullopt;
    return table->coefficients[row][column];
}

double TcorrelationForm::plottedp(int column, int row) const {
    // The diagonal gets p = 0, so it can be boxed but not crossed.
    return row == column ? 0 : shownp(table->tests, row, column, bonfCheck->isChecked());
}

void TcorrelationForm::addcell(grcontext &g, int column, int row, double r) const {
    constexpr Argb lightGrey = 0xFFD3D3D3;
    constexpr double radius = 0.45, arm = 0.3;
    // The centre of a unit cell: with 8 columns, row 1 lies at y = 7.5 and row 8 at 0.5.
    const double p = plottedp(column, row), x = column - 0.5, y = g.N - row + 0.5;

    const Marks marks = sigGroup->value();
    if (marks == Marks::boxed && p < num::significanceLevel)
        addrect(g, lightGrey, x - radius, y - radius, x + radius, y + radius);
    // The two rises give the two strokes of the cross.
    if (marks == Marks::crossed && p > num::significanceLevel)
        for (double rise : {arm, -arm}) addline(g, Layer::Top, black, x - arm, y - rise, x + arm, y + rise);

    // The ellipse is a circle at r = 0 and narrows to a line at 1 or -1, tilted by the sign: r =
    // 0.6 gives sqrt(0.4 / 1.6) = 0.5, half as wide as long. The plain circle instead grows with
    // the size of r, to a radius of 0.27 at 0.6.
    if (ellipseCheck->isChecked())
        addellipse(g, Layer::Data, valuecolor(g, r), x, y, radius,
                   radius * std::sqrt((1 - std::abs(r)) / (1 + std::abs(r))),
                   std::copysign(std::numbers::pi / 4, r));
    else
        addcolcircle(g, x, y, radius * std::abs(r), r);
}

} // namespace univariate
