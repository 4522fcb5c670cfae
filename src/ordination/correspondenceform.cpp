/*
 * Runs a correspondence analysis on the selected table and shows it as a summary, a scatter plot
 * and two score grids. The result is stored in found in standard coordinates, and the scaling is
 * applied only when it is plotted or listed. That is why a change of scaling or of a check box
 * redraws from found without a new analysis.
 */
#include "ordination/correspondenceform.h"

#include "numerics/components/componentanalysis.h"
#include "ordination/axes.h"
#include "ordination/matrices.h"
#include "ordination/selectedtable.h"

namespace ordination {

TcorrespondForm::TcorrespondForm() : Analysis("Correspondence analysis") {
    showOnlyBusy();
    addPage("Summary");
    summaryGrid = addGrid();

    const Effect redraw = redraws(&TcorrespondForm::columnsplot);
    QWidget *plotPage = addPage("Scatter plot", Detach::Yes);
    scatter.addTo(*this, redraw, {.labelcolor = black});
    scatter.addAxisLists();
    // The scaling changes the listed scores as well as the plot, so this choice refills the grids
    // too. The check boxes affect the plot alone.
    scaleCombo =
        choice<Side>("Biplot scaling:", {{"Row principal", Side::Rows}, {"Column principal", Side::Columns}},
                     redraws([this] {
                         columnsplot();
                         fillgrid();
                     }));
    scatter.addRowCheck(&PointPlot::points, "Plot rows").checked();
    columnsCheck = check("Plot columns", redraw).checked();
    labelsCheck = check("Labels", redraw).checked();
    scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses (rows)");
    scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls (rows)");
    scatter.addRowCheck(&PointPlot::grouplabels, "Group labels");

    addPage("Row scores");
    rowGrid = addGrid();
    addPage("Column scores");
    columnGrid = addGrid();
    openOn(plotPage);
}

std::optional<Tmyarray> TcorrespondForm::read() { return getfilledtable(3, 3, CellsOf::Taxa); }

void TcorrespondForm::compute() {
    // The analysis works from its arguments and captures nothing of the form. The second function
    // must store the result first, since all the steps after it read found.
    run([](const Tmyarray &table, num::Task &task) { return analyseCorrespondence(table.arr, task); },
        [this](Correspondence &&result) {
            found = std::move(result);
            // Only axes with a positive eigenvalue are offered for plotting, as the coordinates on
            // the others are all 0. The score grids still list every axis.
            scatter.listAxes(numberedNames("Axis ", countPositive(found.eigenvalues)));
            fillsummary();
            columnsplot();
            fillgrid();
        });
}

// Just one side is principal at a time: with "Row principal" chosen, the rows pass true to
// axisScales and the columns false.
num::TarrayD TcorrespondForm::scales(Side side) const {
    return axisScales(found.eigenvalues, side == scaleCombo->value());
}

void TcorrespondForm::fillsummary() {
    const num::TarrayD percent = num::percentages(found.eigenvalues);
    summaryGrid->setSize(percent.size() + 1, 4);
    summaryGrid->setRow(0, {"Axis", "Eigenvalue", "% of total", "Cumulative"});
    double cumulative = 0;
    // Row 0 holds the headings, so axis k lands in row k. Eigenvalues 0.6, 0.3 and 0.1 give 60, 30
    // and 10 percent, and 60, 90 and 100 cumulated.
    for (int k = 1; k <= percent.size(); ++k) {
        cumulative += percent[k];
        summaryGrid->setRow(k, {k, {found.eigenvalues[k], 6}, percent[k], cumulative});
    }
}

void TcorrespondForm::columnsplot() {
    PointPlot show = scatter.rowOptions();
    // One box serves the labels of both sides, but row labels are dropped when the row points are
    // hidden.
    show.rowlabels = show.points && labelsCheck->isChecked();
    scatter.begin();
    scatter.addRows(scatter.onAxes(found.rows, scales(Side::Rows)), data(), show);
    if (columnsCheck->isChecked())
        scatter.addColumns(scatter.onAxes(found.columns, scales(Side::Columns)), data().colnames, true,
                           labelsCheck->isChecked());
    scatter.draw();
}

void TcorrespondForm::fillgrid() {
    const QStringList axes = numberedNames("Axis ", found.eigenvalues.size());
    rowGrid->setTable(data().rownames, axes, scaledColumns(found.rows, scales(Side::Rows)), 6);
    columnGrid->setTable(data().colnames, axes, scaledColumns(found.columns, scales(Side::Columns)), 6);
}

} // namespace ordination
