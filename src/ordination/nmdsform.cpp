/*
 * Scales the dissimilarities between a table's rows in 2 or 3 dimensions, and shows the outcome as
 * a scatter plot, a score table and a Shepard plot. The leading columns can be set aside as
 * environmental variables, which are correlated with the axes afterwards instead of being
 * ordinated. compute() reads the controls and hands copies of them to a task; the result ends in
 * `found`. The three drawing methods take their numbers from there, so a change of plot axes or of
 * the table shown needs no new run.
 */
#include "ordination/nmdsform.h"

#include "graphics/charts/charts.h"
#include "numerics/memory.h"
#include "numerics/subarrays.h"
#include "ordination/axes.h"
#include "windows/shared/indexchoice.h"

#include <QLabel>

namespace ordination {

TnmdsForm::TnmdsForm() : Analysis("Non-metric Multidimensional Scaling") {
    const Effect redraw = redraws(&TnmdsForm::plotplot);
    addPage("Scatter plot", Detach::Yes);
    scatter.addTo(*this, redraw, {.axisText = "Coordinate ", .centred = false});
    corrCombo = choice("Similarity index", indexItems());
    dimensionRadios = radios<int>("Dimensionality", {{"2D", 2}, {"3D", 3}});
    envirEdit = count("Environm. variabs:", 0).range(0, maximumCount);
    button("Compute", recomputes());
    // Asks the result in `found`, not the dimension radios: these may already be set for the next
    // run while the plot still shows the last one.
    const Condition spatial = [this] { return isSpatial(); };
    axesRadios = radios<int>("Plot axes", {{"1+2", 1}, {"2+3", 2}}, redraw).enabledWhen(spatial);
    scatter.addRowChecks();

    addPage("Scores");
    scoreGrid = addGrid();
    dataCombo = choice<bool>("Show:", {{"Scores", false}, {"Environmental variables", true}},
                             redraws(&TnmdsForm::fillscores))
                    .enabledWhen([this] { return !found.envcorr.empty(); });

    addPage("Shepard plot", Detach::Yes);
    shepardGraph = addGraph();
    shepardGraph->graph().xlabeltext = "Target rank";
    shepardGraph->graph().ylabeltext = "Obtained rank";
    stressLabel = value("Stress:");
    group("R^2:", [&] {
        r2Labels = {value("Axis 1:"), value("Axis 2:"), value("Axis 3:").visibleWhen(spatial)};
    });
}

// Starts no computation, unlike the windows that call compute() here. The old result and its
// labels are cleared, as they belong to other data.
void TnmdsForm::takeNewData() {
    found = {};
    stressLabel->clear();
    for (QLabel *label : r2Labels) label->clear();
    keepWithoutResults();
}

void TnmdsForm::compute() {
    const int envN = envirEdit->value(), dimensions = dimensionRadios->value();
    // With 3 environmental variables at least 5 columns are needed, so that 2 remain to be
    // ordinated.
    if (data().numcolumns < envN + 2) throw Refusal{tooSmall(2, envN + 2)};
    const num::TarrayDD ordinated = num::columnsFrom(data().arr, envN + 1, data().numcolumns - envN);
    // The lists of types and names count from 0 and the table's columns from 1: mid(envN) and
    // column envN + 1 are the same variable.
    const num::ChosenIndex index =
        askIndex(corrCombo->value(), data().datatypes.mid(envN), data().colnames.mid(envN), ordinated,
                 adviceForDistances(ordinated));
    run(
        [=](const Tmyarray &table, num::Task &task) {
            const num::TarrayDD variables = num::columnsFrom(table.arr, envN + 1, table.numcolumns - envN);
            num::TarrayDD distances;
            // The memory is checked before the distances are computed. Either failure gives an
            // empty result.
            if (!num::checkMemory(scalingMemory(table.numrows), task)
                || !index.matrix(num::MatrixForm::Distance, variables, distances, task.random(), task))
                return Result();
            Result result{scaleNonMetrically(distances, dimensions, task), {}};
            result.envcorr = columnCorrelations(num::columnsFrom(table.arr, 1, envN), result.scores);
            return result;
        },
        [this, envN](Result &&result) {
            if (envN > 0)
                showRoles({{"environmental variables", data().colnames.mid(0, envN)},
                           {"ordinated", data().colnames.mid(envN)}});
            found = std::move(result);
            // A plane has no axes 2+3, so the choice must be back at 1 before plotplot() reads it.
            if (!isSpatial()) axesRadios->setValue(1);
            if (found.envcorr.empty()) dataCombo->setValue(false);
            plotplot();
            plotshepard();
            fillscores();
        });
}

void TnmdsForm::plotplot() {
    scatter.begin(axesRadios->value(), axesRadios->value() + 1);
    const ScatterPoints rows = scatter.onAxes(found.scores);
    scatter.addRows(rows, data());
    // The correlations belong to the leading columns, so the full list of column names fits them
    // from its start.
    scatter.addVectors(scatter.onAxes(found.envcorr), rows.vectorUnit(), data().colnames, green, green);
    scatter.draw();
}

void TnmdsForm::plotshepard() {
    stressLabel->setText(resultNumber(found.beststress, 4));
    // After a run in 2D r2 has two values; the third label is then left as it is, and hidden.
    for (int k = 1; k <= found.r2.size(); ++k) r2Labels[k]->setText(resultNumber(found.r2[k], 4));
    noticeOn(shepardGraph, "\"Stress\" is that of the ranks, not Kruskal's, and can't be compared with it");
    shepardGraph->drawWhenShown([this](grcontext &g) {
        g.countedx = g.countedy = true;
        // The distances stand in their own order, so the index is the obtained rank. A point with
        // target rank 5 at index 7 lies two ranks above the diagonal.
        for (int rank = 1; rank <= found.shepvec1.size(); ++rank)
            addpoint(g, Layer::Over, black, found.shepvec1[rank], rank);
        autoscale(g);
    });
}

void TnmdsForm::fillscores() {
    const QStringList axes = numberedNames("Axis ", found.scores.columns());
    if (dataCombo->value())
        scoreGrid->setTable(data().colnames, axes, found.envcorr);
    else
        scoreGrid->setTable(data().rownames, axes, found.scores);
    scoreGrid->setCell(0, 0, "Name");
}

} // namespace ordination
