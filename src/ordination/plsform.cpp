/*
 * Asks how many leading columns form the first block, analyses the two blocks by partial least
 * squares and shows summary, scores and loadings. New data first set the lists of axes and then
 * start compute(), whose task returns its result to `found`. The fill and plot methods read that
 * and the controls, so changing a block or an axis just redraws. Blocks count from 0 and axes from
 * 1.
 */
#include "ordination/plsform.h"

#include "numerics/linearalgebra/linear.h"
#include "ordination/matrices.h"
#include "windows/shared/loadingschart.h"

#include <QLabel>

namespace ordination {

TplsForm::TplsForm() : Analysis("Two-block Partial Least Squares") {
    addPage("Summary", Detach::Yes);
    summaryGrid = addGrid();
    summaryGrid->setUndefined("");
    matrixCombo = choice<bool>("Matrix", {{"Variance-covariance", false}, {"Correlation", true}});
    // Zero or a negative number means no test, since analyseBlocks() permutes for positive numbers
    // alone.
    permutEdit = count("Permutation N:", 99).range(-maximumCount, maximumCount).onlyFor({summaryGrid});
    recomputeButton();
    sqcovarLabel = value("Squared covar %:");

    const Effect redraw = redraws(&TplsForm::columnsplot);
    const Items<int> blocks{{"Block 1", 0}, {"Block 2", 1}};
    addPage("Scatter plot", Detach::Yes);
    scatter.addTo(*this, redraw, {.labelcolor = black, .centred = false});
    xblockCombo = choice("X block:", blocks, redraw);
    yblockCombo = choice("Y block:", blocks, redraw).initially(1);
    scatter.addAxisLists();
    scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses");
    scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls");
    scatter.addRowCheck(&PointPlot::spanningtree, "Min. spanning tree");
    scatter.addRowCheck(&PointPlot::rowlabels, "Row labels");

    addPage("Scores");
    scoreGrid = addGrid();

    addPage("Loadings plot", Detach::Yes);
    loadingsGraph = asLoadingsChart(addGraph());
    blockRadios = radios<int>("Block", {{"1", 0}, {"2", 1}}, redraws(&TplsForm::columnsplot2));
    axisCombo = choice<int>("Axis:", {}, redraws(&TplsForm::columnsplot2));

    addPage("Loadings");
    loadingsGrid = addGrid();
}

std::optional<SplitTable> TplsForm::read() {
    auto table = getsplittable("Partial Least Squares", "Variables in first block:", {"block 1", "block 2"},
                               CellsOf::Measurements);
    // getsplittable() sets no upper limit to the first block, so this check also catches an answer
    // that leaves too little: 4 of 5 columns leave 1 and are refused.
    if (table && (table->numrows < 4 || table->first < 2 || table->second() < 2))
        return refuse("At least 4 rows and 2+2 columns required");
    return table;
}

// The window stays when the computation fails, so that the other matrix can be chosen.
void TplsForm::takeNewData() {
    // The lists offer up to 6 axes, and never more than the smaller block has variables. Blocks of
    // 8 and 10 offer 6, while the tables show all 8.
    const int offered = std::min({data().first, data().second(), 6});
    scatter.listAxes(numberedNames("Axis ", offered));
    // The y coordinate comes from the other block unless the user changes that, so it needs no
    // different axis from x.
    scatter.yList()->setValue(1);
    axisCombo->setItems(numberedItems(numberedNames({}, offered)));
    sqcovarLabel->clear();
    keepWithoutResults();
    compute();
}

void TplsForm::compute() {
    // The values are given by position and must keep the order of the fields in PlsOptions. The
    // task gets a copy and doesn't touch the controls.
    const PlsOptions options{data().first, matrixCombo->value(), permutEdit->value()};
    run([options](const SplitTable &table,
                  num::Task &task) { return analyseBlocks(table.arr, options, task); },
        [this](PartialLeastSquares &&result) {
            // Must come first, as the five methods below read it.
            found = std::move(result);
            fillsummary();
            fillscores();
            filloadings();
            columnsplot();
            columnsplot2();
        });
}

void TplsForm::fillsummary() {
    const int axes = found.singularValues.size();
    // The fourth column exists just when permutations were made, so the cells in it are written
    // under the same condition.
    summaryGrid->setSize(axes + 1, found.p.empty() ? 3 : 4);
    summaryGrid->setRow(0, {"Axis", "Sing.val.", "% covar"});
    for (int k = 1; k <= axes; ++k)
        summaryGrid->setRow(k, {k, found.singularValues[k], found.percentages[k]});
    if (!found.p.empty()) summaryGrid->setCell(0, 3, "Perm.p");
    for (int k = 1; k <= found.p.size(); ++k) summaryGrid->setCell(k, 3, found.p[k]);
    noticeOn(summaryGrid,
             found.p.empty() ? "" : "\"Perm.p\" tests an axis's share of the covariance, not its strength");
    sqcovarLabel->setText(resultNumber(found.PLScovar));
}

void TplsForm::fillscores() {
    const int axes = found.singularValues.size();
    // stacked() puts one matrix below the other, but the blocks belong side by side, hence the
    // transpositions. With 20 rows and 3 axes, two of 3 x 20 become 6 x 20 and then 20 x 6, where
    // column 4 is the first axis of block 2.
    scoreGrid->setTable(
        data().rownames, numberedNames("B1:Axis ", axes) + numberedNames("B2:Axis ", axes),
        num::transposed(stacked(num::transposed(found.scores[0]), num::transposed(found.scores[1]))));
}

void TplsForm::filloadings() {
    // The blocks are adjacent in the table, so block 1 above block 2 restores the order of the
    // column names.
    loadingsGrid->setTable(data().colnames, numberedNames("Axis ", found.singularValues.size()),
                           stacked(found.loadings[0], found.loadings[1]), 4);
}

void TplsForm::columnsplot() {
    scatter.begin();
    // x is taken from the points of one block and y from those of the other. Both have the same
    // rows, so the pairs belong together.
    scatter.addRows({scatter.onAxes(found.scores[xblockCombo->value()]).x,
                     scatter.onAxes(found.scores[yblockCombo->value()]).y},
                    data());
    scatter.draw();
}

void TplsForm::columnsplot2() {
    const int block = blockRadios->value();
    const QStringList &names = data().colnames;
    // The names are split where the table is: with 3 columns in block 1, names 0 to 2 go with it
    // and the rest with block 2.
    drawLoadings(*loadingsGraph, {found.loadings[block].column(axisCombo->value()),
                                  block == 0 ? names.first(data().first) : names.mid(data().first)});
}

} // namespace ordination
