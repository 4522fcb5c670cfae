/*
 * Gives each row's percentage an exact confidence interval and shows the results as a plot and a
 * table. read checks the values and posts a notice on how they are understood, then compute has
 * the limits worked out and stores them. The table and plot both read the stored limits, so a
 * change of plot options redraws without computing them again.
 */
#include "univariate/counts/multipleproportionsform.h"

#include "graphics/charts/charts.h"
#include "graphics/viewport.h"
#include "numerics/decimals.h"
#include "univariate/counts/proportion.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

// Limits start as missing, so a row with a missing value, or one not reached before a stop, stays
// that way.
num::Vector<num::Interval> exactLimits(const Tmyarray &arr, num::Task &task) {
    num::Vector<num::Interval> limits(arr.numrows, {num::missing, num::missing});
    for (int row = 1; row <= arr.numrows && !task.stopAsked(); ++row) {
        if (num::hasMissing(arr.arr[row])) continue;
        const double n = std::trunc(arr.arr[row][2]);
        // The percentage is turned back into a whole number of cases: 33.3% of 30 is 9.99, taken
        // as 10. The limits come out as fractions of 1.
        limits[row] = exactProportionInterval(std::nearbyint(arr.arr[row][1] * n / 100), n);
    }
    return limits;
}

// Returns the notice for the window, or an empty string when the percentages fit their N. It warns
// but does not refuse.
QString readAsPercent(const Tmyarray &arr) {
    const num::TarrayD percentages = arr.arr.column(1), known = knownvalues(percentages);
    const double largest = known.empty() ? 0 : std::ranges::max(known);
    const QString isPercent = arr.colnames[0] + " is read as percent";
    // Values that all lie within 0 to 1 may be fractions, so the notice spells out that 0.4 means
    // 0.4%.
    if (largest > 0 && largest <= 1) {
        const QString number = resultNumber(largest);
        return isPercent + ": " + number + " means " + number + "%";
    }
    for (int row = 1; row <= arr.numrows; ++row) {
        if (num::hasMissing(arr.arr[row])) continue;
        const double n = std::trunc(arr.arr[row][2]), cases = percentages[row] * n / 100;
        // Allows for percentages rounded when typed. With 10 steps in 1, 33.3% may be off by 0.05,
        // or 0.015 cases of 30: 9.99 passes as 10, but 33.3% of 50 is 16.65 and is reported.
        const double rounding = 0.5 / num::stepsIn1({&percentages[row], 1}) + 1e-9;
        if (std::abs(cases - std::nearbyint(cases)) > rounding * n / 100)
            return isPercent + ", but " + resultNumber(percentages[row]) + "% of " + resultNumber(n)
                 + " is no whole number";
    }
    return {};
}

} // namespace

TmultiplePropForm::TmultiplePropForm() : Analysis("Multiple proportion CIs") {
    const Effect redraw = redraws(&TmultiplePropForm::columnsplot);
    addPage("Plot");
    graph = addGraph();
    confidenceCheck = check("95% confidence", redraw).checked();
    flipCheck = check("Flip axes", redraw);
    fenceCheck = check("Connecting line", redraw);
    addPage("Numbers");
    numbers = addGrid();
    numbers->hideHeaderColumn();
    numbers->setUndefined("?");
}

std::optional<Tmyarray> TmultiplePropForm::read() {
    auto arr = getarray(byPlace);
    if (!arr) return std::nullopt;
    if (arr->numcolumns != 2) return refuse(unfitColumns("Two columns (proportions and N) must be selected"));
    for (int row = 1; row <= arr->numrows; ++row) {
        const double percent = arr->arr[row][1], n = arr->arr[row][2];
        // A missing percentage is let through; its row simply gets no limits.
        if (!num::isMissing(percent) && (percent < 0 || percent > 100))
            return refuse("Illegal proportion (percentage) value");
        if (n < 2) return refuse("Illegal value for sample size N (must be >1)");
        if (n > num::missing) return refuse("Illegal value for sample size N (too large)");
    }
    showRoles({"percent", "N"}, arr->colnames);
    notice(readAsPercent(*arr));
    return arr;
}

void TmultiplePropForm::compute() {
    run(exactLimits, [this](num::Vector<num::Interval> found) {
        // The limits must be stored first, as both filltable and columnsplot read them.
        limits = std::move(found);
        filltable();
        graph->newgraph();
        columnsplot();
    });
}

void TmultiplePropForm::filltable() {
    const Tmyarray &arr = data();
    numbers->setSize(arr.numrows + 1, 5);
    numbers->setRow(0, {"Name", "Percent", "95% CI, lower", "95% CI, upper", "N"});
    for (int row = 1; row <= arr.numrows; ++row)
        numbers->setRow(row, {arr.rownames[row - 1],
                              {arr.arr[row][1], allDigits},
                              {limits[row].lower, 6},
                              {limits[row].upper, 6},
                              {std::trunc(arr.arr[row][2]), allDigits}});
}

void TmultiplePropForm::columnsplot() {
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.xlabels = true;
    g.M = data().numrows;
    g.xlabelstringlist = data().rownames;
    g.ylabeltext = "Percent";

    const num::TarrayD percentages = data().arr.column(1);
    addindexpoints(g, black, percentages);
    if (fenceCheck->isChecked()) addindexline(g, black, percentages);
    for (int row = 1; row <= g.M && confidenceCheck->isChecked(); ++row)
        if (const auto [lower, upper] = limits[row]; lower < upper)
            addvertbarline(g, black, row, 100 * lower, 100 * upper);
    autoscale(g);
    // Points sit at 1 to M, so three rows get an axis from 0 to 4, with room on both sides.
    setlinearx(g, 0, g.M + 1);
    graph->draw();
}

} // namespace univariate
