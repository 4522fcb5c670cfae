/*
 * Lets the user choose an abundance model and shows its fit as a plot, a table and a few numbers.
 * `read` turns one column into the positive abundances in descending order, which `fitAbundances`
 * requires. `compute` hands the fitting to `run`, whose second function stores the result and its
 * model and then refreshes labels, grid and plot. Everything shown is drawn from that stored pair,
 * so the log scale can be switched without fitting again.
 */
#include "models/abundanceform.h"

#include "document/wording.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/curveplot.h"
#include "graphics/viewport.h"
#include "models/selectedpoints.h"

#include <QLabel>

namespace models {

using enum AbundanceModel;

TabundanceForm::TabundanceForm() : Analysis("Abundance distribution models") {
    showOnlyBusy();
    addPage("Plot");
    graph = addGraph();
    modelCombo = choice<AbundanceModel>("Model",
                                        {{"Geometric", geometric},
                                         {"Log series", logSeries},
                                         {"Broken stick", brokenStick},
                                         {"Log-normal", logNormal}},
                                        recomputes());
    logCheck = check("Log scale plot", redraws(&TabundanceForm::showfit));
    // Within a model the labels must stand in the order of its parameters, since `setlabels` deals
    // these out one after another.
    for (const auto &[name, model] : Items<AbundanceModel>{{"k:", geometric},
                                                           {"alpha:", logSeries},
                                                           {"x:", logSeries},
                                                           {"Mean:", logNormal},
                                                           {"Variance:", logNormal}})
        parameterLabels.emplace_back(model, value(name).visibleWhen(modelCombo->is(model)));
    chi2Label = value("chi^2:");
    pLabel = value("p(same):");
    addPage("Numbers");
    abundGrid = addGrid();
    abundGrid->hideHeaderColumn();
}

std::optional<DataRows> TabundanceForm::read() {
    const auto selected = getnumbers(1, "One column must be selected");
    if (!selected) return std::nullopt;
    notice(countedAsZero(unknownsOf(*selected)));
    const DataRows species = completerows(*selected, 0, 1);
    notice(countedAsAbsent(species.x()));
    num::TarrayI present;
    for (int i = 1; i <= species.size(); ++i)
        if (species.x()[i] > 0) present.push_back(i);
    if (present.size() < 2) return refuse("More than one positive value must be given");
    // Row numbers are sorted rather than values, so that `chosenRows` can take the rows themselves
    // along; equal abundances keep their order in the data.
    std::stable_sort(present.begin(), present.end(),
                     [&](int a, int b) { return species.x()[a] > species.x()[b]; });
    return chosenRows(species, present);
}

// The window opens also when this model refuses the data, as another may take them.
void TabundanceForm::takeNewData() {
    // The former result is cleared and its labels emptied before computing, or they would remain
    // beside new data that the model refuses.
    fit = {};
    setlabels();
    keepWithoutResults();
    compute();
}

void TabundanceForm::compute() {
    // Read once and captured by value: the result is then labelled with the model it was computed
    // for, even if another has been chosen meanwhile.
    const AbundanceModel model = modelCombo->value();
    run(
        [model](const DataRows &rows, num::Task &task) {
            const AbundanceFit result = fitAbundances(rows.x(), model, task);
            if (result.tooFewBins) task.notice("error in CHI SQUARE - too few bins");
            return result;
        },
        [this, model](const AbundanceFit &result) {
            // Must precede the two calls below, which ask `byOctave` and compare the labels'
            // models with it.
            fitted = model;
            fit = result;
            setlabels();
            showfit();
        });
}

void TabundanceForm::setlabels() {
    // `next` advances only at labels of the fitted model: after a log-normal fit, "Mean:" takes
    // the first parameter, "Variance:" the second, and the others become empty. An empty fit
    // empties them all.
    for (std::size_t next = 0; const auto &[model, label] : parameterLabels)
        label->setText(model == fitted && next < fit.parameters.size()
                           ? resultNumber(fit.parameters[next++], 4)
                           : QString());
    const bool isTested = !std::isnan(fit.p) && !byOctave();
    noticeOn(graph,
             isTested ? "Ranked abundances are not independent counts, so p is only a rough guide" : "");
    chi2Label->setText(resultNumber(fit.chi2, 4));
    pLabel->setText(resultNumber(fit.p, 4));
}

// Numbers of species stay as they are, since `logarithmic` is false for octaves; an octave may
// hold none, which has no logarithm.
TarrayD TabundanceForm::onScale(const TarrayD &values) const {
    return logarithmic() ? mapped(values, [](double value) { return std::log10(value); }) : values;
}

void TabundanceForm::showfit() {
    const int classes = fit.observed.size();
    abundGrid->setSize(classes + 1, 3);
    abundGrid->setColumn(0, byOctave() ? "Octave" : "Rank", num::evenSteps(1, classes), 9);
    abundGrid->setColumn(1,
                         byOctave()      ? "Species"
                         : logarithmic() ? "Log abund."
                                         : "Abundance",
                         onScale(fit.observed), logarithmic() && !byOctave() ? seriesDigits : allDigits);
    abundGrid->setColumn(2, "Model", onScale(fit.model), seriesDigits);
    columnsplot();
}

void TabundanceForm::columnsplot() {
    const int classes = fit.observed.size();
    grcontext &g = graph->begin();
    const CurvePlot plot(g, byOctave() ? "Octave" : "Rank",
                         byOctave()      ? "Species per octave"
                         : logarithmic() ? "log Abundance"
                                         : "Abundance");
    g.countedx = true;
    plot.curve(fit.curve.x, onScale(fit.curve.y));
    if (byOctave())
        addbars(g, blue, fit.observed);
    else
        plot.points(fit.curve.x, onScale(fit.observed), data(), false);
    // One tick for each rank and both free places at the ends, halved until at most 16 remain: 40
    // ranks give 42, 21, then 10. Octaves keep all theirs.
    g.mintick = classes + 2;
    while (g.mintick > 16 && !byOctave()) g.mintick /= 2;
    autoscale(g);
    // Has to follow `autoscale`, which would replace the range. Half a bar at either end needs the
    // place before 1 and after the last class.
    setlinearx(g, 0, classes + 1);
    graph->draw();
}

} // namespace models
