/*
 * Runs a component analysis on the selected columns and shows it as a summary, a scatter plot, a
 * scree plot and a table of scores. The add functions build tabs and options, some of which may be
 * left out, so their pointers are tested before use. readoptions turns the controls into options,
 * analyse computes with them, and showcomponents stores the result in `found`, from which the
 * views are filled. Options that change only the display redraw from `found` without a new
 * analysis.
 */
#include "windows/shared/componentwindow.h"

#include "dialogs/dialogs.h"
#include "graphics/charts/charts.h"
#include "graphics/viewport.h"
#include "numerics/statistics/brokenstick.h"
#include "numerics/statistics/centring.h"
#include "windows/shared/fillgaps.h"
#include "windows/unfitselection.h"

#include <algorithm>
#include <cmath>

// ---- The tabs ----

void ComponentWindow::addSummary(Detach detach) {
    addPage("Summary", detach);
    summaryGrid = addGrid();
}

void ComponentWindow::addGroupsOption() {
    using enum num::GroupMode;
    groupsCombo =
        choice<num::GroupMode>(
            "Groups", {{"Disregard", Disregard}, {"Within-group", Within}, {"Between-group", Between}})
            .enabledWhen([this] { return data().numgroups1 >= 2; });
}

void ComponentWindow::addMissingOption(Pairwise offered) {
    Items<num::GapMode> items{{"Mean value imputation", num::GapMode::Mean},
                              {"Iterative imputation", num::GapMode::Iterative}};
    if (offered == Pairwise::Yes) items.emplace_back("Pairwise deletion", num::GapMode::Pairwise);
    missingCombo =
        choice("Missing values", items).enabledWhen([this] { return num::hasMissing(data().arr); });
}

void ComponentWindow::addBootstrapOption() { bootEdit = count("Bootstrap N:", 0).range(0, maximumCount); }

QWidget *ComponentWindow::addScatterPlot(Scatter kind) {
    QWidget *page = addPage("Scatter plot", kind == Scatter::Full ? Detach::Yes : Detach::No);
    const Effect redraw = redraws(&ComponentWindow::columnsplot1);
    scatter.addTo(*this, redraw);
    scatter.addAxisLists();
    if (kind == Scatter::Full) {
        scatter.addRowChecks();
        biplotCheck = check("Biplot", redraw);
    } else {
        scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses");
        scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls");
        scatter.addRowCheck(&PointPlot::spanningtree, "Min. spanning tree");
        scatter.addRowCheck(&PointPlot::rowlabels, "Row labels");
    }
    // Both views take their factors from scorescales, so they must change together or the table
    // would contradict the plot.
    scaleCheck = check("Eigenvalue scale", redraws([this] {
                           columnsplot1();
                           fillscoretable();
                       }));
    return page;
}

void ComponentWindow::addScores() {
    addPage("Scores");
    scoreGrid = addGrid();
}

void ComponentWindow::addScreePlot(Detach detach, const QWidget *alsoBootstrapped) {
    addPage("Scree plot", detach);
    screeGraph = addGraph();
    screeGraph->graph().xlabeltext = "Component";
    screeGraph->graph().ylabeltext = "Eigenvalue %";
    brstickCheck = check("Broken stick", redraws(&ComponentWindow::columnsplot3));
    // Uses bootEdit and summaryGrid as they are now, so the bootstrap option and the summary must
    // be added before this tab.
    if (bootEdit) option(bootEdit).onlyFor({summaryGrid, screeGraph, alsoBootstrapped});
}

// ---- Data and options ----

std::optional<Tmyarray> ComponentWindow::readvariables(int leastcolumns, ColumnUse use) {
    auto selected = getarray(use);
    if (!selected) return std::nullopt;
    if (selected->numrows < 2 || selected->numcolumns < leastcolumns)
        return refuse(
            unfitColumns("At least 2 rows and " + QString::number(leastcolumns) + " columns required"));
    if (selected->numcolumns > 10'000) return refuse("PCA handles maximum 10,000 columns");
    if (!checkvariables(*selected)) return std::nullopt;
    return selected;
}

num::GroupMode ComponentWindow::groupmode() const {
    // The combo box can still hold an earlier choice when the data have fewer than two groups;
    // that choice must not count then.
    return !groupsCombo || data().numgroups1 < 2 ? num::GroupMode::Disregard : groupsCombo->value();
}

num::ComponentOptions ComponentWindow::readoptions() const {
    num::ComponentOptions options;
    options.groups = groupmode();
    if (missingCombo) options.gaps = missingCombo->value();
    if (bootEdit) options.bootn = bootEdit->value();
    // Checked only once both the gaps and the groups are read, since it is their combination that
    // needs a known value of each variable in each group. A failure leaves by the exception
    // Refusal, not by a return value.
    if (options.gaps == num::GapMode::Pairwise && options.groups != num::GroupMode::Disregard)
        checkgroupvalues();
    return options;
}

void ComponentWindow::checkgroupvalues() const {
    const Tmyarray &selected = data();
    // Counts the known values per group and variable; a comparison adds 0 or 1. Rows of noGroup
    // are passed over because they have no row in this table.
    num::TarrayII known(selected.numgroups1, selected.numcolumns);
    for (int i = 1; i <= selected.numrows; ++i)
        if (const int g = selected.group1nums[i]; g != noGroup)
            for (int j = 1; j <= selected.numcolumns; ++j) known[g][j] += !num::isMissing(selected.arr[i][j]);
    for (int g = 1; g <= known.rows(); ++g)
        for (int j = 1; j <= known.columns(); ++j)
            if (known[g][j] == 0)
                throw Refusal{"No values for variable " + selected.colnames[j - 1] + " in group "
                              + selected.group1names[g - 1]};
}

void ComponentWindow::waitForCompute() {
    keepWithoutResults();
    scatter.listAxes({});
}

void ComponentWindow::analyse(const num::ComponentOptions &options) {
    // The first function computes from the data it is handed, the second shows the result in the
    // window. Both capture what they need of the options by value, so neither depends on the
    // caller's object still existing.
    run(
        [options](const Tmyarray &selected, num::Task &task) {
            return num::analyseComponents(selected.arr, selected.group1nums, selected.numgroups1, options,
                                          task.clockRandom(), task);
        },
        [this, gaps = options.gaps](num::ComponentAnalysis &&result) {
            if (gaps == num::GapMode::Mean) notice(replacedByMeans(unknownsOf(data())));
            if (gaps == num::GapMode::Iterative)
                notice(unknownValues(unknownsOf(data()), "replaced by iterative estimates"));
            if (gaps == num::GapMode::Pairwise)
                notice(unknownValues(unknownsOf(data()), "the scores take column means"));
            showcomponents(std::move(result));
        });
}

// ---- Results ----

void ComponentWindow::showcomponents(num::ComponentAnalysis &&result) {
    // columnsplot3 sets its own tick number only after scaling the graph, so the default is put
    // back here before a new result is scaled.
    if (hasTickForEach()) screeGraph->graph().mintick = grcontext().mintick;
    found = std::move(result);
    // The lists must be filled before columnsplot1, which reads the chosen components from them.
    scatter.listAxes(drawncomponents());

    fillsummary();
    columnsplot1();
    columnsplot3();
    fillscoretable();
    showowntabs();

    // Failed intervals don't spoil the components themselves, so everything is shown before the
    // message appears.
    if (found.intervals.failure.empty()) return;
    // With the count at 0, the next reading of the options doesn't ask for the declined bootstrap
    // again.
    if (found.intervals.declined) bootEdit->setValue(0);
    dialogs().error(QString::fromStdString(found.intervals.failure));
}

QStringList ComponentWindow::componentnames() const {
    return QStringList(leadingcount(), names.leading)
         + numberedNames(names.listed + ' ', found.numcomp() - leadingcount());
}

// Leading components share one title and are left out of the numbering: with one of them,
// component 3 is numbered 2.
QString ComponentWindow::axistext(int component) const {
    if (component <= leadingcount()) return names.leadingOnAxis;
    return names.onAxis + ' ' + QString::number(component - leadingcount());
}

// Leaves out the leading components, so index 1 here is component leadingcount() + 1 in `found`.
num::TarrayD ComponentWindow::eigenvalues() const {
    return num::TarrayD(num::Values(found.d.begin() + leadingcount(), found.numcomp() - leadingcount()));
}

double ComponentWindow::eigenvalueScale(int component) const {
    return component <= leadingcount() ? 1 : std::sqrt(found.d[component]);
}

QStringList ComponentWindow::drawncomponents() const {
    // Offers the components before the first eigenvalue of exactly 0. The search starts at the
    // second, so the first is offered even if its own is 0: 3, 1, 0, 0 gives two names, and 0, 0
    // gives one.
    const auto end = std::find(found.d.begin() + 1, found.d.end(), 0.0);
    return componentnames().mid(0, end - found.d.begin());
}

void ComponentWindow::fillsummary() {
    const num::ComponentIntervals &intervals = found.intervals;
    const num::TarrayD d = eigenvalues();
    // Without bootstrapping the interval arrays are empty, and the grid gets three columns instead
    // of five.
    const bool bootstrapped = !intervals.booteiglo.empty();
    summaryGrid->setSize(d.size() + 1, bootstrapped ? 5 : 3);
    summaryGrid->setCell(0, 0, names.listed);
    for (int k = 1; k <= d.size(); ++k) summaryGrid->setCell(k, 0, QString::number(k));
    summaryGrid->setColumn(1, "Eigenvalue", d, 6);
    summaryGrid->setColumn(2, "% variance", num::percentages(d));
    if (!bootstrapped) return;
    summaryGrid->setColumn(3, "Eig 2.5%", intervals.booteiglo);
    summaryGrid->setColumn(4, "Eig 97.5%", intervals.booteighi);
}

// With "Eigenvalue scale" all principal components have variance 1.
num::TarrayD ComponentWindow::scorescales() const {
    num::TarrayD scales(found.numcomp(), 1);
    // An eigenvalue of 4 gives the factor 1/2, which brings a variance of 4 to 1. An eigenvalue of
    // 0 gives the factor 0 and so avoids a division by zero. Leading components have the scale 1
    // and stay as they are.
    if (scaleCheck->isChecked())
        for (int k = 1; k <= scales.size(); ++k)
            scales[k] = eigenvalueScale(k) > 0 ? 1 / eigenvalueScale(k) : 0;
    return scales;
}

void ComponentWindow::fillscoretable() {
    // Scaled as a copy: found.scores must stay unscaled, or each switch of the option would scale
    // it once more.
    num::TarrayDD scores = found.scores;
    num::scaleColumns(scores, scorescales());
    scoreGrid->setTable(data().rownames, componentnames(), std::move(scores));
}

void ComponentWindow::columnsplot1() {
    grcontext &g = scatter.begin();
    g.xlabeltext = axistext(scatter.xList()->value());
    g.ylabeltext = axistext(scatter.yList()->value());
    const ScatterPoints rows = scatter.onAxes(found.scores, scorescales());
    scatter.addRows(rows, data());
    // The box exists only in the full scatter plot.
    if (biplotCheck && biplotCheck->isChecked()) addbiplot(rows);
    scatter.draw();
}

// What the scores are divided by, the loadings are multiplied with (Gabriel 1971).
void ComponentWindow::addbiplot(const ScatterPoints &rows) {
    // Unscaled scores go with unscaled loadings, drawn in the unit that the rows give.
    if (!scaleCheck->isChecked())
        return scatter.addVectors(scatter.onAxes(found.V), rows.vectorUnit(), data().colnames);
    // For an eigenvalue of 4 the scores were halved, so the loadings are doubled and the product
    // of the two stays the same.
    num::TarrayD deviations(found.numcomp());
    for (int k = 1; k <= deviations.size(); ++k) deviations[k] = eigenvalueScale(k);
    const ScatterPoints ends = scatter.onAxes(found.V, deviations);
    scatter.addVectors(ends, rows.unitToFit(ends), data().colnames);
}

void ComponentWindow::columnsplot3() {
    const num::TarrayD percent = num::percentages(eigenvalues());
    const int p = percent.size();
    const num::ComponentIntervals &intervals = found.intervals;

    grcontext &g = screeGraph->begin();
    addindexline(g, blue, percent);
    addindexpoints(g, blue, percent);
    // Runs not at all without bootstrapping. The intervals must be numbered like the points, that
    // is without the leading components.
    for (int k = 1; k <= intervals.booteiglo.size(); ++k)
        addvertbarline(g, black, k, intervals.booteiglo[k], intervals.booteighi[k]);
    // A stick of length 100 broken into p pieces is in percent, like the eigenvalues.
    if (brstickCheck->isChecked()) addindexline(g, red, num::brokenStick(100, p), TStrokeDash::DashDot);
    autoscale(g);
    // Follows autoscale so that this x range is the one that holds. Five components give 0 to 6,
    // which keeps the first and last points off the edges.
    setlinearx(g, 0, p + 1);
    // From 0 to p + 1 there are p + 2 whole numbers: seven for five components.
    if (hasTickForEach()) g.mintick = p + 2;
    screeGraph->draw();
}
