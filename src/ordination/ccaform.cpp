#include "ordination/ccaform.h"

#include "numerics/components/componentanalysis.h"
#include "numerics/subarrays.h"
#include "ordination/axes.h"
#include "ordination/matrices.h"

#include <QLabel>

namespace ordination {

namespace {

SpeciesAndEnvironment partsOf(const SplitTable &table) {
    return {num::columnsFrom(table.arr, 1, table.first),
            num::columnsFrom(table.arr, table.first + 1, table.second()), table.rownames,
            table.colnames.mid(table.first)};
}

} // namespace

TccaForm::TccaForm() : Analysis("Canonical Correspondence") {
    const Effect redraw = redraws(&TccaForm::scatplot);
    addPage("Scatter plot");
    scatter.addTo(*this, redraw, {.axisText = "Axis ", .labelcolor = black});
    scatter.addAxisLists();
    scalingCheck = check("Scaling Type 2", redraws([this] {
                             scatplot();
                             fillgrid1();
                         }));
    scatter.addRowCheck(&PointPlot::points, "Row (site) dots").checked();
    scatter.addRowCheck(&PointPlot::rowlabels, "Row labels").checked();
    dotCheck = check("Column (sp.) dots", redraw).checked();
    labelCheck = check("Column labels", redraw).checked();
    scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses");
    scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls");
    scatter.addRowCheck(&PointPlot::grouplabels, "Group labels");
    scatter.addRowCheck(&PointPlot::spanningtree, "Min. spanning tree");
    triplotCheck = check("Triplot", redraw);
    triplotSpin = decimalSpin("Triplot amp:", {0.5, 9.5, 1, 0.5}, 1, redraw);

    addPage("Scores");
    scoreGrid = addGrid();
    addPage("Eigenvalues");
    eigenvalueGrid = addGrid();

    addPage("Permutation");
    testGrid = addGrid();
    traceLabel = value("Trace:");
    tracepLabel = value("Trace p:");
    permEdit = count("N:", 999).range(2, 99'999).complaint("Illegal permutation N value").onlyFor({testGrid});
    button("Compute", recomputes(&TccaForm::permutation));
}

std::optional<SplitTable> TccaForm::read() {
    auto table = getsplittable("Canonical correspondence", "No. of environ. vars",
                               {"environmental variables", "species"}, CellsOf::Taxa);
    if (table && (table->numrows < 2 || table->first < 2 || table->second() < 2))
        return refuse("At least 2 rows, 2 envir. and 2 count data columns required");
    return table;
}

void TccaForm::compute() {
    run([](const SplitTable &table, num::Task &task) { return analyseCanonically(partsOf(table), task); },
        [this](CanonicalCorrespondence &&result) {
            found = std::move(result);
            scatter.listAxes(numberedNames("Axis ", found.lambda.size()));
            scatplot();
            fillgrid1();
            fillgrid2();
            testGrid->setSize(0, 0);
            for (QLabel *label : {traceLabel, tracepLabel}) label->setText("-");
        });
}

void TccaForm::permutation() {
    run(
        [lambda = found.lambda, permutations = permEdit->value()](const SplitTable &table, num::Task &task) {
            return testCanonicalAxes(partsOf(table), lambda, permutations, task);
        },
        [this](const CanonicalTest &test) { fillgrid3(test); });
}

num::TarrayDD TccaForm::speciesScores() const {
    return scaledColumns(found.species, axisScales(found.lambda, scalingCheck->isChecked()));
}

num::TarrayDD TccaForm::siteScores() const {
    return scaledColumns(found.sites, axisScales(found.lambda, !scalingCheck->isChecked()));
}

void TccaForm::scatplot() {
    scatter.begin();
    scatter.addColumns(scatter.onAxes(speciesScores()), data().colnames.mid(data().first),
                       dotCheck->isChecked(), labelCheck->isChecked());
    if (const PointPlot show = scatter.rowOptions(); show.points || show.rowlabels)
        scatter.addRows(scatter.onAxes(siteScores()), data());
    if (triplotCheck->isChecked())
        scatter.addVectors(scatter.onAxes(found.correlations), triplotSpin->value(), data().colnames);
    scatter.draw();
}

void TccaForm::fillgrid1() {
    const QStringList &columns = data().colnames;
    scoreGrid->setTable(columns.mid(data().first) + data().rownames + columns.first(data().first),
                        numberedNames("Axis ", found.lambda.size()),
                        stacked(stacked(speciesScores(), siteScores()), found.correlations), 6);
}

void TccaForm::fillgrid2() {
    const num::TarrayD percent = num::percentages(found.lambda);
    eigenvalueGrid->setSize(percent.size() + 1, 3);
    eigenvalueGrid->setRow(0, {"Axis", "Eigenvalue", "%"});
    for (int k = 1; k <= percent.size(); ++k)
        eigenvalueGrid->setRow(k, {k, found.lambda[k], {percent[k], 4}});
}

void TccaForm::fillgrid3(const CanonicalTest &test) {
    testGrid->setSize(found.lambda.size() + 1, 3);
    testGrid->setRow(0, {"Axis", "Eigenval", "p"});
    for (int k = 1; k <= found.lambda.size(); ++k)
        testGrid->setRow(k, {k, {found.lambda[k], 4}, {test.pvec[k], 4}});
    traceLabel->setText(resultNumber(test.trace, 4));
    tracepLabel->setText(resultNumber(test.tracep, 4));
}

} // namespace ordination
