/*
 * Takes a grouped table from the selection, has cva analyse it in a task and shows the outcome on
 * five pages. Unfit tables are refused in read, before compute starts any work; showResults then
 * stores the outcome in found, from which the plot and the tables are filled. With exactly two
 * groups there is a single axis, so histograms replace the scatter plot and its options are
 * hidden. The options of the plot and of the confusion matrix draw again from found, without a new
 * analysis.
 */
#include "ordination/discriminantform.h"

#include "graphics/charts/histogram.h"
#include "numerics/components/componentanalysis.h"
#include "windows/selecteddata.h"
#include "windows/shared/fillgaps.h"
#include "windows/unfitselection.h"

namespace ordination {

TdiscrimForm::TdiscrimForm() : Analysis("Discriminant analysis") {
    showOnlyBusy();
    const Effect redraw = redraws(&TdiscrimForm::columnsplot);
    const Condition scattered = [this] { return !hasTwoGroups(); };
    addPage("Plot");
    scatter.addTo(*this, redraw, {.axisText = "Axis "});
    scatter.addAxisLists();
    option(scatter.yList()).visibleWhen(scattered);
    scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses").visibleWhen(scattered);
    scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls").visibleWhen(scattered);
    scatter.addRowCheck(&PointPlot::rowlabels, "Row labels").visibleWhen(scattered);
    biplotCheck = check("Biplot", redraw).visibleWhen(scattered);
    scatter.addRowCheck(&PointPlot::grouplabels, "Group labels");
    binsSpin = spin("Bins:", 1, 10'000, redraw).initially(10).visibleWhen([this] { return hasTwoGroups(); });
    placeOption({}, eigenvalueTable = new AxisTable);

    addPage("Scores");
    scoreGrid = addGrid();
    addPage("Loadings");
    loadingsGrid = addGrid();
    addPage("Classifier");
    classGrid = addGrid();

    addPage("Confusion matrix");
    confusionGrid = addGrid();
    placeOption({}, new QLabel("Rows: Given groups"));
    placeOption({}, new QLabel("Columns: Predicted groups"));
    jackCheck = check("Jackknifed", redraws(&TdiscrimForm::fillconfustable)).enabledWhen([this] {
        return !found.jackknifed.empty();
    });
    percLabel = value("% correctly classified:");
}

std::optional<Specimens> TdiscrimForm::read() {
    auto table = getarray(withGroups);
    if (!table) return std::nullopt;
    if (table->numrows < 4 || table->numcolumns < 2)
        return refuse(unfitColumns("Must have at least 4 rows and 2 columns"));
    // The covariances within the groups have at most rows minus groups independent directions. Ten
    // rows in three groups leave 7, so 8 or 9 variables still pass here, but cva then gives scores
    // without a classification.
    if (table->numcolumns >= table->numrows) return refuse("Need more cases than variables");
    if (table->numgroups1 < 2)
        return refuse(unfitGroups(unfitColumns("Must have at least two groups"), *table));
    num::TarrayI unknowns;
    // The unknown cells have to be counted before fillgaps, since cva needs a table without
    // missing values. The list stays empty when there are none, which tells fillclasstable to
    // leave out its fifth column.
    if (num::hasMissing(table->arr))
        for (int i = 1; i <= table->numrows; ++i)
            unknowns.push_back(static_cast<int>(std::ranges::count(table->arr[i], num::missing)));
    if (!fillgaps(*table)) return std::nullopt;
    return Specimens{std::move(*table), std::move(unknowns)};
}

void TdiscrimForm::compute() {
    // The first function captures nothing of the form, so the analysis depends on its arguments
    // alone; only the second touches the window.
    run([](const Specimens &table,
           num::Task &task) { return cva(table.arr, table.group1nums, table.numgroups1, task); },
        [this](Discriminants &&result) { showResults(std::move(result)); });
}

void TdiscrimForm::showResults(Discriminants &&result) {
    // Comes first, because the drawing and filling below, and the condition that enables the
    // jackknife option, read it.
    found = std::move(result);
    const QStringList axes = numberedNames("Axis ", found.eigenvalues.size());
    // The lists offer the first four axes at most, while the tables below show them all.
    scatter.listAxes(axes.mid(0, 4));
    eigenvalueTable->setColumns(
        {{"Eigval", found.eigenvalues, 5}, {"Percent", num::percentages(found.eigenvalues), 4}});
    if (hasTwoGroups()) binsSpin->setValue(std::max(10, histbins(firstScores({1, 2}))));
    // Without jackknifed classes a checked box would make fillconfustable count an empty list, and
    // the percentage would be 0 divided by 0.
    if (found.jackknifed.empty()) jackCheck->setChecked(false);
    scatter.view().graph().centerAx = !hasTwoGroups();
    scatter.view().graph().frame = scatter.view().graph().legend = hasTwoGroups();

    columnsplot();
    scoreGrid->setTable(data().rownames, axes, found.scores);
    loadingsGrid->setTable(data().colnames, axes, found.loadings);
    fillclasstable();
    fillconfustable();
}

num::TarrayD TdiscrimForm::firstScores(std::initializer_list<int> groups) const {
    num::TarrayD scores;
    // Rows whose number is not in the list drop out, so ungrouped rows affect neither the
    // histograms nor their range.
    for (int i = 1; i <= data().numrows; ++i)
        if (std::ranges::count(groups, data().group1nums[i]) > 0) scores.push_back(found.scores[i][1]);
    return scores;
}

void TdiscrimForm::columnsplot() {
    if (hasTwoGroups()) return plothistograms();
    scatter.begin();
    const ScatterPoints rows = scatter.onAxes(found.scores), loadings = scatter.onAxes(found.loadings);
    scatter.addRows(rows, data());
    if (biplotCheck->isChecked())
        scatter.addVectors(loadings, rows.unitToFit(loadings), data().colnames, blue);
    scatter.draw();
}

void TdiscrimForm::plothistograms() {
    grcontext &g = scatter.view().begin();
    g.xlabeltext = "Discriminant";
    g.ylabeltext = "Frequency";
    // The range is that of both groups together, so that the two histograms get the same limits
    // and number of bins and can be compared.
    auto [startbin, endbin] = std::ranges::minmax(firstScores({1, 2}));
    for (const auto &[group, color] : {std::pair{1, blue}, {2, red}}) {
        addlegend(g, color, data().group1names[group - 1]);
        addhistogram(g, firstScores({group}), startbin, endbin, {.color = color, .bins = binsSpin->value()});
    }
    scatter.draw();
}

void TdiscrimForm::fillclasstable() {
    if (found.classified.empty()) return classGrid->setSize(0, 0);
    const QStringList &names = data().group1names;
    const num::TarrayI &unknowns = data().unknowns;
    classGrid->setSize(data().numrows + 1, unknowns.empty() ? 4 : 5);
    classGrid->setRow(0, {"Point", "Given group", "Classification", "Jackknifed"});
    // Row 0 holds the headings, so row i is specimen i, whereas the names count from 0. A row
    // without a group has number 0 and thus index -1, for which value gives "?" or an empty text;
    // classified is at least 1 and needs no such fallback.
    for (int i = 1; i <= data().numrows; ++i)
        classGrid->setRow(i, {data().rownames[i - 1], names.value(data().group1nums[i] - 1, "?"),
                              names[found.classified[i] - 1],
                              found.jackknifed.empty() ? QString() : names.value(found.jackknifed[i] - 1)});
    if (unknowns.empty()) return;
    classGrid->setCell(0, 4, "Unknown values");
    for (int i = 1; i <= unknowns.size(); ++i)
        if (unknowns[i] > 0) classGrid->setCell(i, 4, unknowns[i]);
}

void TdiscrimForm::fillconfustable() {
    // Cleared before the early return, so that no percentage of an earlier result remains beside
    // an empty table.
    percLabel->clear();
    if (found.classified.empty()) return confusionGrid->setSize(0, 0);
    const num::TarrayII counts = confusionMatrix(
        data().group1nums, jackCheck->isChecked() ? found.jackknifed : found.classified, data().numgroups1);
    const QStringList names = QStringList{""} + data().group1names + QStringList{"Total"};
    // On the border the row or the column is 0, so their sum is the index of the name: row 0,
    // column 2 gives the second group, and the corner gives the empty name. Three groups make a
    // grid of 5 by 5, with headings and totals.
    confusionGrid->setTable(counts.rows() + 1, counts.rows() + 1, [=](int row, int column) {
        return row == 0 || column == 0 ? ResultCell(names[row + column]) : ResultCell(counts[row][column]);
    });
    percLabel->setText(resultNumber(percentCorrect(counts), 4));
}

} // namespace ordination
