/*
 * Computes principal coordinates of the selected rows by a chosen similarity index and exponent,
 * and shows eigenvalues, a scatter plot and scores. New data are analysed at once. The task
 * returns its result to `found`, which keeps unit vectors; plot and score table scale them when
 * drawn, so the scale check needs no new computation.
 */
#include "ordination/pcoaform.h"

#include "numerics/memory.h"
#include "ordination/axes.h"
#include "ordination/matrices.h"
#include "ordination/selectedtable.h"
#include "windows/shared/indexchoice.h"

namespace ordination {

TpcoForm::TpcoForm() : Analysis("Principal coordinates analysis") {
    showOnlyBusy();
    addPage("Summary", Detach::Yes);
    summaryGrid = addGrid();
    corrCombo = choice("Similarity index", indexItems());
    exponentCombo =
        choice<int>("Transformation exponent", {{"c=1", 1}, {"c=2", 2}, {"c=4", 4}, {"c=6", 6}}).initially(2);
    recomputeButton();

    addPage("Scatter plot", Detach::Yes);
    scatter.addTo(*this, redraws(&TpcoForm::columnsplot), {.axisText = "Coordinate "});
    scatter.addAxisLists();
    scatter.addRowChecks();
    scaleCheck = check("Eigenvalue scale", redraws([this] {
                           columnsplot();
                           fillscores();
                       }));

    addPage("Scores");
    scoreGrid = addGrid();
}

std::optional<Tmyarray> TpcoForm::read() { return gettable(2, 2); }

// The window stays when the index fails, so that another can be chosen.
void TpcoForm::takeNewData() {
    keepWithoutResults();
    compute();
}

void TpcoForm::compute() {
    const num::ChosenIndex index = askIndex(corrCombo->value(), data());
    run(
        [index, exponent = exponentCombo->value()](const Tmyarray &table, num::Task &task) {
            num::TarrayDD distances;
            // Counted in doubles, five matrices of rows by rows: 50,000 for 100 rows.
            if (!num::checkMemory(5.0 * table.numrows * table.numrows, task)
                || !index.matrix(num::MatrixForm::Distance, table.arr, distances, task.random(), task))
                return PrincipalCoordinates();
            // At most as many axes as variables are asked for, and principalCoordinates() lowers
            // this to the number of rows: 5 variables and 40 rows give no more than 5.
            auto result = principalCoordinates(std::move(distances), exponent, table.numcolumns, task);
            // This must be tested first: when all eigenvalues are 0, areAxesArbitrary() is true as
            // well.
            if (result.v.empty())
                task.fail(degenerateMatrix);
            else if (areAxesArbitrary(result.d))
                task.notice("All eigenvalues are equal, so the axes have arbitrary directions");
            return result;
        },
        [this](PrincipalCoordinates &&result) {
            found = std::move(result);
            // The lists of axes must fit the new result before columnsplot() reads the choice from
            // them.
            scatter.listAxes(numberedNames("Coord ", found.v.columns()));
            fillsummary();
            columnsplot();
            fillscores();
        });
}

// Shared by plot and score table, so that both show the same coordinates.
num::TarrayD TpcoForm::scales() const { return axisScales(found.d, scaleCheck->isChecked()); }

void TpcoForm::fillsummary() {
    // The same limit as in compute(). The summary may list more axes than there are coordinates,
    // since eigenvalues that are 0 or negative have no vector in `found`.
    const int axes = std::min(data().numrows, data().numcolumns);
    double total = 0;
    // Negative eigenvalues add their size to the total: 6, 3 and -1 give 10, hence 60, 30 and -10
    // percent. The sum takes in the eigenvalues beyond the listed axes too, so the column needn't
    // add up to 100.
    for (const double eigenvalue : found.d) total += std::abs(eigenvalue);
    summaryGrid->setSize(axes + 1, 3);
    summaryGrid->setRow(0, {"Axis", "Eigenvalue", "Percent"});
    for (int k = 1; k <= axes; ++k) summaryGrid->setRow(k, {k, found.d[k], 100 * found.d[k] / total});
}

void TpcoForm::columnsplot() {
    scatter.begin();
    scatter.addRows(scatter.onAxes(found.v, scales()), data());
    scatter.draw();
}

void TpcoForm::fillscores() {
    scoreGrid->setTable(data().rownames, numberedNames("Coord ", found.v.columns()),
                        scaledColumns(found.v, scales()));
}

} // namespace ordination
