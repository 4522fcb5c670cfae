/*
 * Runs a detrended correspondence analysis and shows its eigenvalues, a scatter plot and the
 * scores of rows and columns. Two of the options change the analysis and start it again, while the
 * others only redraw from the stored result. The scores come ready scaled, so they go to the plot
 * and the grids as they are.
 */
#include "ordination/dcaform.h"

#include "numerics/vectors.h"
#include "ordination/selectedtable.h"
#include "windows/notices.h"

namespace ordination {

TdetrendForm::TdetrendForm() : Analysis("Detrended correspondence analysis") {
    showOnlyBusy();
    const Effect redraw = redraws(&TdetrendForm::columnsplot);
    addPage("Scatter plot", Detach::Yes);
    scatter.addTo(*this, redraw, {.axisText = "Axis ", .labelcolor = black, .centred = false});
    detrendCheck = check("Detrending", recomputes()).checked();
    // The analysis clamps this number to 10 to 46, so 5 gives the same result as 10. Without
    // detrending the segments have no effect on the scores.
    MKSpin = spin("Segments", 2, 99, recomputes()).initially(26).enabledWhen(detrendCheck);
    axisCheck = check("Axes 2+3", redraw);
    rowsCheck = check("Plot rows", redraw).checked();
    columnsCheck = check("Plot columns", redraw).checked();
    labelsCheck = scatter.addRowCheck(&PointPlot::rowlabels, "Labels").checked();
    scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses (rows)");
    scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls (rows)");
    scatter.addRowCheck(&PointPlot::grouplabels, "Group labels");
    placeOption({}, eigenvalueTable = new AxisTable);

    addPage("Row scores");
    rowGrid = addGrid();
    addPage("Column scores");
    columnGrid = addGrid();
    // Rows and columns without a positive cell have missing scores, so both grids need a way to
    // show undefined values.
    for (ResultGrid *grid : {rowGrid, columnGrid}) grid->setUndefined("");
}

std::optional<Tmyarray> TdetrendForm::read() {
    auto table = getfilledtable(4, 2, CellsOf::Taxa);
    // The analysis skips cells that aren't positive, so the notice is given when the table is
    // read, before any result appears.
    if (table) notice(countedAsAbsent(num::allValues(table->arr)));
    return table;
}

void TdetrendForm::compute() {
    // Read from the widgets here and captured by value, so the analysis doesn't touch the form.
    const DetrendOptions options{detrendCheck->isChecked(), MKSpin->value()};
    run([options](const Tmyarray &table,
                  num::Task &task) { return analyseDetrended(table.arr, options, task); },
        [this](DetrendedCorrespondence &&result) {
            found = std::move(result);
            eigenvalueTable->setColumns({{"Eigenvalue", found.eigenvalues, 4}});
            columnsplot();
            fillgrid();
        });
}

void TdetrendForm::columnsplot() {
    // Plots axes 1 and 2, or 2 and 3. Scores exist for three axes only, although four eigenvalues
    // are computed.
    const int first = axisCheck->isChecked() ? 2 : 1;
    scatter.begin(first, first + 1);
    if (columnsCheck->isChecked())
        scatter.addColumns(scatter.onAxes(found.species), data().colnames, true, labelsCheck->isChecked());
    if (rowsCheck->isChecked()) scatter.addRows(scatter.onAxes(found.samples), data());
    scatter.draw();
}

void TdetrendForm::fillgrid() {
    const QStringList axes = numberedNames("Axis ", found.samples.columns());
    rowGrid->setTable(data().rownames, axes, found.samples);
    columnGrid->setTable(data().colnames, axes, found.species);
}

} // namespace ordination
