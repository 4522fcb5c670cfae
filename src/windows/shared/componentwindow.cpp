#include "windows/shared/componentwindow.h"

#include "dialogs/dialogs.h"
#include "graphics/charts/charts.h"
#include "numerics/centring.h"
#include "windows/shared/fillgaps.h"

#include <algorithm>
#include <cmath>

// ---- The tabs ----

void ComponentWindow::addSummary() {
    addPage("Summary", Detach::Yes);
    summaryGrid = addGrid();
}

void ComponentWindow::addComponentOptions() {
    using enum num::GroupMode;
    groupsCombo =
        choice<num::GroupMode>(
            "Groups", {{"Disregard", Disregard}, {"Within-group", Within}, {"Between-group", Between}})
            .enabledWhen([this] { return data().numgroups1 >= 2; });
    missingCombo =
        choice<bool>("Missing values", {{"Mean value imputation", false}, {"Iterative imputation", true}})
            .enabledWhen([this] { return num::hasMissing(data().arr); });
    bootEdit = count("Bootstrap N:", 0).range(0, maximumCount);
    recomputeButton();
}

void ComponentWindow::addScatterPlot() {
    addPage("Scatter plot", Detach::Yes);
    const Effect redraw = redraws(&ComponentWindow::columnsplot1);
    scatter.addTo(*this, redraw, {.axisText = "Component "});
    scatter.addAxisLists();
    scatter.addRowChecks();
    biplotCheck = check("Biplot", redraw);
    scaleCheck = check("Eigenvalue scale", redraws([this] {
                           columnsplot1();
                           fillscoretable();
                       }));
}

void ComponentWindow::addScores() {
    addPage("Scores");
    scoreGrid = addGrid();
}

void ComponentWindow::addScreePlot() {
    addPage("Scree plot", Detach::Yes);
    screeGraph = addGraph();
    screeGraph->graph().xlabeltext = "Component";
    screeGraph->graph().ylabeltext = "Eigenvalue %";
    brstickCheck = check("Broken stick", redraws(&ComponentWindow::columnsplot3));
}

// ---- Data and options ----

std::optional<Tmyarray> ComponentWindow::readvariables(int leastcolumns) {
    auto selected = getarray();
    if (!selected) return std::nullopt;
    if (selected->numrows < 2 || selected->numcolumns < leastcolumns)
        return refuse("At least 2 rows and " + QString::number(leastcolumns) + " columns required");
    if (selected->numcolumns > 10'000) return refuse("PCA handles maximum 10,000 columns");
    if (!checkvariables(*selected)) return std::nullopt;
    return selected;
}

num::GroupMode ComponentWindow::groupmode() const {
    return data().numgroups1 < 2 ? num::GroupMode::Disregard : groupsCombo->value();
}

num::ComponentOptions ComponentWindow::readoptions() const {
    num::ComponentOptions options;
    options.groups = groupmode();
    options.iterative = missingCombo->value();
    options.bootn = bootEdit->value();
    return options;
}

void ComponentWindow::analyse(const num::ComponentOptions &options) {
    run(
        [options](const Tmyarray &selected, Task &task) {
            return num::analyseComponents(selected.arr, selected.group1nums, selected.numgroups1, options,
                                          task.clockRandom(), task);
        },
        [this](num::ComponentAnalysis &&result) { showcomponents(std::move(result)); });
}

// ---- Results ----

void ComponentWindow::showcomponents(num::ComponentAnalysis &&result) {
    found = std::move(result);
    scatter.listAxes(drawncomponents());

    fillsummary();
    columnsplot1();
    columnsplot3();
    fillscoretable();
    showowntabs();

    if (found.intervals.failure.empty()) return;
    if (groupmode() != num::GroupMode::Disregard) bootEdit->setValue(0);
    dialogs().error(QString::fromStdString(found.intervals.failure));
}

QStringList ComponentWindow::componentnames() const { return numberedNames("PC ", found.numcomp()); }

QStringList ComponentWindow::drawncomponents() const {
    constexpr double negligible = 1e-30;
    const auto varies = [](double variance) { return variance >= negligible; };
    const auto end = std::find_if_not(found.d.begin() + 1, found.d.end(), varies);
    return componentnames().mid(0, end - found.d.begin());
}

void ComponentWindow::fillsummary() {
    const num::ComponentIntervals &intervals = found.intervals;
    const num::TarrayD percent = num::percentages(found.d);
    const bool bootstrapped = !intervals.booteiglo.empty();
    summaryGrid->setSize(found.numcomp() + 1, bootstrapped ? 5 : 3);
    summaryGrid->setCell(0, 0, "PC");
    summaryGrid->setCell(0, 1, "Eigenvalue");
    summaryGrid->setCell(0, 2, "% variance");
    for (int k = 1; k <= found.numcomp(); ++k) {
        summaryGrid->setCell(k, 0, QString::number(k));
        summaryGrid->setCell(k, 1, found.d[k], 6);
        summaryGrid->setCell(k, 2, percent[k]);
    }
    if (!bootstrapped) return;
    summaryGrid->setCell(0, 3, "Eig 2.5%");
    summaryGrid->setCell(0, 4, "Eig 97.5%");
    for (int k = 1; k <= found.numcomp(); ++k) {
        summaryGrid->setCell(k, 3, intervals.booteiglo[k]);
        summaryGrid->setCell(k, 4, intervals.booteighi[k]);
    }
}

// With "Eigenvalue scale" all components have variance 1.
num::TarrayD ComponentWindow::scorescales() const {
    num::TarrayD scales(found.numcomp(), 1);
    if (scaleCheck->isChecked())
        for (int k = 1; k <= scales.size(); ++k) scales[k] = found.d[k] > 0 ? 1 / std::sqrt(found.d[k]) : 0;
    return scales;
}

void ComponentWindow::fillscoretable() {
    num::TarrayDD scores = found.scores;
    num::scaleColumns(scores, scorescales());
    scoreGrid->setTable(data().rownames, componentnames(), std::move(scores));
}

void ComponentWindow::columnsplot1() {
    const num::TarrayD scales = scorescales();
    scatter.begin();
    const ScatterPoints rows = scatter.onAxes(found.scores, scales);
    scatter.addRows(rows, data());
    if (biplotCheck->isChecked())
        scatter.addVectors(scatter.onAxes(found.V, scales), rows.vectorUnit(), data().colnames);
    scatter.draw();
}

void ComponentWindow::columnsplot3() {
    const int p = found.numcomp();
    const num::TarrayD percent = num::percentages(found.d);
    const num::ComponentIntervals &intervals = found.intervals;

    grcontext &g = screeGraph->begin();
    addindexline(g, percent, 1, blue);
    addindexpoints(g, percent, 1, blue);
    for (int k = 1; k <= intervals.booteiglo.size(); ++k)
        addvertbarline(g, 1, black, intervals.booteiglo[k], intervals.booteighi[k], k);
    if (brstickCheck->isChecked()) addindexline(g, num::brokenStick(p), 1, red, TStrokeDash::DashDot);
    autoscale(g, true, true);
    g.xscalestart = 0;
    g.xscaleend = p + 1;
    if (p <= 18) g.mintick = p + 2; // a tick for each
    setscale(g);
    screeGraph->draw();
}
