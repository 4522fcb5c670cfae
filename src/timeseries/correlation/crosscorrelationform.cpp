/*
 * Correlates two columns at negative and positive lags and shows which one leads. read makes sure
 * there are two columns with enough values, compute runs crosscorr and stores its result, and the
 * plot and table place it by the lag of its first element, -cn. Changing the style or the p values
 * box only redraws.
 */
#include "timeseries/correlation/crosscorrelationform.h"

#include "windows/appearance.h"

namespace timeseries {

TcrosscorrForm::TcrosscorrForm() : Analysis("Cross correlation") {
    graph = addPlotTab(*this, "Lag", "Correlation");
    plotCombo = addPlotStyle(*this, redraws(&TcrosscorrForm::columnsplot));
    confCheck = check("p values", redraws(&TcrosscorrForm::columnsplot));
    lagLabel = addResultLabel(*this, "Positive lags:");
    lagLabel->setWordWrap(true);
    lagLabel->setMaximumWidth(scaled(200, font()));
    grid = addNumbersTab(*this);
}

std::optional<Tcolumns> TcrosscorrForm::read() {
    auto columns = getnumbers(2, "Two columns not selected");
    if (!columns) return std::nullopt;
    const Tcolumn &first = columns->columnlist[0], &second = columns->columnlist[1];
    // The shorter column decides, as a lag can't have more complete pairs than either has values.
    if (std::min(first.n, second.n) < 5) return refuse("Need at least five values");
    showRoles({"first", "second"}, {first.name, second.name}, timeRunsDown);
    return columns;
}

void TcrosscorrForm::compute() {
    run(
        [](const Tcolumns &columns, num::Task &task) {
            const Tcolumn &col1 = columns.columnlist[0], &col2 = columns.columnlist[1];
            // crosscorr pairs elements by position, so both series are passed by row, gaps
            // included. The largest lag is half the longer column: 40 and 31 rows give 20, hence
            // 41 lags.
            return crosscorr(valuesbyrow(columns, col1), valuesbyrow(columns, col2),
                             std::max(col1.nall, col2.nall) / 2, task);
        },
        [this](CrossCorrelation computed) {
            result = std::move(computed);
            // At a positive lag earlier values of the second column meet later ones of the first.
            lagLabel->setText(data().columnlist[1].name + " leads");
            columnsplot();
            showColumns(grid, {countingColumn("Lag", -result.cn, result.r.size()),
                               {"Correlation", result.r},
                               {"p", result.p}});
        });
}

void TcrosscorrForm::columnsplot() {
    grcontext &g = graph->begin();
    const CorrelogramStyle style = plotCombo->value();
    addcorrelogram(g, result.r, {style, style == CorrelogramStyle::Points ? black : blue, -result.cn});
    if (confCheck->isChecked()) addlagline(g, red, result.p, -result.cn);
    scaleCorrelations(g);
    graph->draw();
}

} // namespace timeseries
