/*
 * Lets the user test one column of states for autoassociation, by chi-square or by the exact test.
 * read checks the column, compute picks the test and hands it to run, and the second function
 * given there stores the result before the plot and the table are filled from it. The style and
 * the p values box just redraw from the stored result.
 */
#include "timeseries/correlation/autoassociationform.h"

#include "dialogs/dialogs.h"
#include "numerics/vectors.h"
#include "timeseries/seriesreader.h"

namespace timeseries {

TautoassocForm::TautoassocForm() : Analysis("Autoassociation") {
    graph = addPlotTab(*this, "Lag", "Association");
    expLabel = addResultLabel(*this, "Expected:");
    norepCheck = check("No repetitions", recomputes()).enabledWhen([this] { return isShort(); });
    plotCombo = addPlotStyle(*this, redraws(&TautoassocForm::columnsplot));
    confCheck = check("p values", redraws(&TautoassocForm::columnsplot));
    grid = addNumbersTab(*this);
    showOnlyBusy();
}

std::optional<DataRows> TautoassocForm::read() {
    auto column =
        getspacedvalues("One column must be selected", {4, "At least four values must be given"}, asStates);
    if (column && num::allEqual(column->x())) return refuse("All states equal");
    return column;
}

void TautoassocForm::compute() {
    // A tick may be left from a shorter column, for which the box was enabled.
    if (!isShort()) norepCheck->setChecked(false);
    // On an obstacle the user is told why, and the analysis goes on with chi-square.
    if (const char *obstacle = norepCheck->isChecked() ? exactTestObstacle(data().x()) : nullptr) {
        norepCheck->setChecked(false);
        dialogs().error(obstacle);
    }
    // Both tests have the same signature. The choice is made here and captured, so the computation
    // itself reads no widget.
    const auto test = norepCheck->isChecked() ? norep_perm : autoassoc;
    run([test](const DataRows &column, num::Task &task) { return test(column.x(), task); },
        [this](Autoassociation computed) {
            result = std::move(computed);
            showResult(expLabel, result.expected);
            if (!norepCheck->isChecked()) notice(noticeOnChanges());
            columnsplot();
            showColumns(grid, {countingColumn("Lag", 0, result.p.size()),
                               {"Association", result.association},
                               {"p(no assoc.)", result.p}});
        });
}

QString TautoassocForm::noticeOnChanges() const {
    // Element 2 is lag 1, so this turns the share back into a count: 0.25 of 20 known neighbours
    // are 5 repeats.
    const double repeats = result.association[2] * result.neighbours;
    const bool suitsExactTest = repeats == 0 && !exactTestObstacle(data().x());
    return onlyChangesNotice(repeats, result.expected * result.neighbours,
                             suitsExactTest ? "tick \"No repetitions\"" : "p is too small");
}

void TautoassocForm::columnsplot() {
    grcontext &g = graph->begin();
    const CorrelogramStyle style = plotCombo->value();
    addcorrelogram(g, result.association, {style, style == CorrelogramStyle::Bars ? blue : black});
    if (confCheck->isChecked()) addlagline(g, red, result.p, 0);
    autoscale(g, Rounded::None);
    graph->draw();
}

} // namespace timeseries
