/*
 * Lets the user fit a mixture to one column and shows it as curves over a histogram, as a table of
 * groups and as densities for each value. A computation checks the data, runs the fit as a task
 * and hands the result to a second function, which stores it and refreshes the three displays.
 * These read the stored fit, so it must be set before they are called. An empty fit is a valid
 * state: the grids are cleared and the histogram stands alone.
 */
#include "models/mixtureform.h"

#include "graphics/charts/curveplot.h"
#include "graphics/viewport.h"

#include <QLabel>

namespace models {

using enum MixtureModel;

TmixtureForm::TmixtureForm() : Analysis("Mixture analysis") {
    // For controls that change the picture but not the fit; the distribution and the number of
    // groups recompute instead.
    const Effect plot = redraws(&TmixtureForm::columnsplot);
    showOnlyBusy();
    addPage("Plot");
    graph = addGraph();
    modelCombo = choice<MixtureModel>(
        "Distributions", {{"Normal", normal}, {"Exponential", exponential}, {"Poisson", poisson}},
        recomputes());
    groupSpin = spin("Groups:", 1, 8, recomputes()).initially(2);
    kdeCheck = check("Kernel density", plot);
    flipCheck = check("Flip axes", plot);
    bins.emplace(*this, plot);
    lhoodLabel = value("Log lk.hood:");
    akaLabel = value("Akaike IC:");
    addPage("Numbers");
    groupGrid = addGrid();
    groupGrid->hideHeaderColumn();
    addPage("Assignments");
    assignmentGrid = addGrid();
}

std::optional<DataRows> TmixtureForm::read() {
    return getonecolumn("One column not selected", {5, "More than 4 values must be given"});
}

void TmixtureForm::compute() {
    const MixtureModel model = modelCombo->value();
    // Read before the run and copied into both functions below, which treat new data differently.
    const bool isNew = hasNewData();
    if (model != normal && rangeOf(data().x()).lower < 0)
        throw Refusal{modelCombo->currentText() + " distribution requires non-negative values"};
    // The number of groups is read here and passed by value, so the task itself does not touch the
    // control.
    run(
        [=, groups = groupSpin->value()](const DataRows &rows, num::Task &task) {
            constexpr auto failure = "Mixture analysis failed - distribution is too far from model";
            const MixtureFit result = fitMixture(rows.x(), model, groups, task);
            // An empty result fails outright only for new data with equal values; otherwise a
            // notice is given and the empty fit goes on to the displays.
            if (!result.groups.empty()) return result;
            // Counts often fail as normal groups, and the window must open for another model to be chosen.
            if (isNew && allEqual(rows.x()))
                task.fail(failure);
            else
                task.notice(failure);
            return result;
        },
        [this, isNew](const MixtureFit &result) {
            fit = result;
            // Bins are fitted to new data only, so changing the model leaves them as they are.
            if (isNew) bins->fit(data().x());
            lhoodLabel->setText(fit.groups.empty() ? "-" : criterionNumber(fit.logLikelihood, 4));
            akaLabel->setText(fit.groups.empty() ? "-" : criterionNumber(fit.akaike, 4));
            fillgroups();
            fillassignments();
            columnsplot();
        });
}

void TmixtureForm::fillgroups() {
    if (fit.groups.empty()) return groupGrid->setSize(0, 0);
    // For the other two models the spread follows from the mean, so the third column is dropped
    // from heading and rows.
    const int columns = fit.model == normal ? 3 : 2;
    groupGrid->setSize(static_cast<int>(fit.groups.size()) + 1, columns);
    groupGrid->setRow(0, QList<ResultCell>{"Prob", "Mean", "Stdev"}.first(columns));
    for (int row = 1; const auto &[proportion, mean, stdev] : fit.groups) {
        // The standard error of a mean, with the group's share of the values as its size: stdev 2
        // and proportion 0.25 of 100 values give 2 / 5 = 0.4.
        const double error = fit.model == normal ? stdev / std::sqrt(proportion * data().size()) : 0;
        groupGrid->setRow(row++,
                          QList<ResultCell>{proportion, estimateCell(mean, error), stdev}.first(columns));
    }
}

void TmixtureForm::fillassignments() {
    if (fit.groups.empty()) return assignmentGrid->setSize(0, 0);
    const int groups = static_cast<int>(fit.groups.size());
    // The cell function holds copies of the fit and the data, so it does not depend on the
    // window's members when called. Row 0 and column 0 are headings; rownames counts from 0 but x
    // from 1.
    assignmentGrid->setTable(
        data().size() + 1, groups + 2, [groups, fit = fit, rows = data()](int row, int column) -> ResultCell {
            if (column == 0) return row == 0 ? QString() : rows.rownames[row - 1];
            if (row == 0) return column > groups ? "Max group" : "Group " + QString::number(column);
            if (column > groups) return fit.likeliestGroup(rows.x()[row]);
            return {fit.weightedDensity(fit.groups[std::size_t(column - 1)], rows.x()[row]), 4};
        });
}

void TmixtureForm::columnsplot() {
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    const CurvePlot plot(g, {}, "Frequency");
    // The area turns densities into the frequencies of the histogram, so that curves and bars
    // share one scale.
    const double area = bins->addhistogram(g, data().x(), {.kernel = kdeCheck->isChecked()});
    autoscale(g);
    auto [from, to] = xrange(g);
    // These densities are 0 below 0, so their curves start there.
    if (fit.model != normal) from = std::max(from, 0.0);
    for (const MixtureGroup &group : fit.groups) {
        // Passing the group's peak lets the curve points follow a narrow group, which even steps
        // could miss.
        const num::CurveSteps x = num::withLogSteps(num::curvepoints(from, to, 199, {fit.peak(group)}));
        plot.curve(x, mapped(x, [&](double at) { return area * fit.weightedDensity(group, at); }));
    }
    // Scaled once more because the curves may rise above the bars.
    autoscale(g, Rounded::None);
    graph->draw();
}

} // namespace models
