#include "ordination/calibration/cabfacform.h"

#include "dialogs/dialogs.h"
#include "document/savefiles.h"
#include "numerics/subarrays.h"
#include "ordination/calibration/cabfacfile.h"
#include "ordination/calibration/reconstructionviews.h"
#include "ordination/matrices.h"
#include "windows/selecteddata.h"
#include "windows/shared/fillgaps.h"
#include "windows/shared/loadingschart.h"

#include <QLabel>

namespace ordination {

namespace {

constexpr int defaultFactors = 4;
constexpr Argb tanColor = 0xFFD2B48C;

num::TarrayD reconstruct(const FactorModel &model, const num::TarrayD &env, std::optional<int> folds,
                         num::Task &task) {
    if (model.fitted.empty()) return {};
    const num::TarrayD values =
        folds ? crossValidate(model.components->abund, env, model.factors(), *folds, task) : model.fitted;
    checkReconstruction({env, values}, task);
    return values;
}

} // namespace

TcabfacForm::TcabfacForm() : Analysis("CABFAC factor analysis") {
    const Condition calibrated = [this] { return !model.fitted.empty(); };
    addPage("Summary", Detach::Yes);
    summaryGrid = addGrid();
    factorsSpin = spin("Varimax factors:", 2, mostFactors, recomputes());
    button("Save transfer function", redraws(&TcabfacForm::save)).enabledWhen(calibrated);

    addPage("Scatter plot", Detach::Yes);
    scatter.addTo(*this, redraws(&TcabfacForm::columnsplot1), {.axisText = "Factor "});
    scatter.addAxisLists();
    scatter.addRowChecks();
    addPage("Factors");
    factorsGrid = addGrid();

    addPage("Score plot", Detach::Yes);
    scoreGraph = asLoadingsChart(addGraph());
    compoCombo = choice<int>("Component", {}, redraws(&TcabfacForm::columnsplot2));
    addPage("Scores");
    scoresGrid = addGrid();

    addReconstruction(calibrated);
}

void TcabfacForm::addReconstruction(const Condition &calibrated) {
    const Effect anew = recomputes(&TcabfacForm::validate);
    addPage("Reconstruction plot", Detach::Yes).enabledWhen(calibrated);
    reconstruction.addTo(*this, anew, {.centred = false});
    crossvalCombo = choice<std::optional<int>>("Cross validation:",
                                               {{"None", std::nullopt},
                                                {"Leave one out", leaveOneOut},
                                                {"10-fold", 10},
                                                {"5-fold", 5},
                                                {"2-fold", 2}},
                                               anew);
    reconstruction.addRowCheck(&PointPlot::ellipses, "95% ellipses");
    reconstruction.addRowCheck(&PointPlot::convexhulls, "Convex hulls");
    reconstruction.addRowCheck(&PointPlot::rowlabels, "Row labels");
    reconstruction.addRowCheck(&PointPlot::grouplabels, "Group labels");
    r2Label = value("R2:");

    addPage("Reconstruction").enabledWhen(calibrated);
    reconGrid = addGrid();
}

std::optional<FactorSamples> TcabfacForm::read() {
    auto table = getarray(byPlaceWithGroups);
    const Answer answer =
        table ? dialogs().ask("Does first column contain environmental data?") : Answer::Cancel;
    if (answer == Answer::Cancel) return std::nullopt;

    const int envN = answer == Answer::Yes ? 1 : 0;
    const num::TarrayD env = envN > 0 ? table->arr.column(1) : num::TarrayD();
    if (table->numcolumns == envN) return refuse("At least one species column required");
    if (num::hasMissing(env)) return refuse("Environmental column can not contain unknown values");
    if (!fillgaps(*table, CellsOf::Taxa)) return std::nullopt;
    num::TarrayDD species = num::columnsFrom(table->arr, envN + 1, table->numcolumns - envN);
    for (int i = 1; i <= species.rows(); ++i)
        if (std::ranges::count(species[i], 0.0) == species.columns())
            return refuse("Row " + table->rownames[i - 1] + " has only zeros - please remove");
    if (envN > 0)
        showRoles(
            {{"environmental variable", {table->colnames.first()}}, {"species", table->colnames.mid(1)}});
    return FactorSamples{*table, env, std::move(species), table->colnames.mid(envN)};
}

void TcabfacForm::compute() {
    const auto known = hasNewData() ? nullptr : model.components;
    const int factors = known ? factorsSpin->value() : defaultFactors;
    run(
        [known, factors, folds = crossvalCombo->value()](const FactorSamples &samples, num::Task &task) {
            const auto components =
                known ? known
                      : std::make_shared<SpeciesComponents>(findSpeciesComponents(samples.species, task));
            const FactorModel made = fitFactors(components, samples.env, factors, task);
            return std::pair(made, reconstruct(made, samples.env, folds, task));
        },
        [this](std::pair<FactorModel, num::TarrayD> &&result) {
            model = std::move(result.first);
            showModel();
            columnsplot3(result.second);
        });
}

void TcabfacForm::validate() {
    run(
        [fit = model, folds = crossvalCombo->value()](const FactorSamples &samples, num::Task &task) {
            return reconstruct(fit, samples.env, folds, task);
        },
        [this](const num::TarrayD &reconstructed) { columnsplot3(reconstructed); });
}

void TcabfacForm::save() {
    const QByteArray file = writeTransferFunction(*model.components, model.function);
    const QString path = chooseOutput("Save transfer function");
    if (path.isEmpty()) return;
    if (const QString failure = saveFiles(path, {{"", file}}); !failure.isEmpty()) dialogs().error(failure);
}

// The scores are scaled to a mean square of 1.
num::TarrayDD TcabfacForm::speciesScores() const {
    return scaledColumns(model.function.scores,
                         num::TarrayD(model.factors(), std::sqrt(data().species.columns())));
}

void TcabfacForm::showModel() {
    const int retained = model.components->lambda.size();
    factorsSpin->setRange(std::min(2, retained), retained);
    factorsSpin->setValue(model.factors());
    const QStringList items = numberedNames("Fac ", model.factors());
    scatter.listAxes(items);
    compoCombo->setItems(numberedItems(items));

    fillsummary();
    columnsplot1();
    columnsplot2();
    const QStringList headings = numberedNames("Factor ", model.factors());
    factorsGrid->setTable(data().rownames, headings, model.loadings);
    scoresGrid->setTable(data().speciesNames, headings, speciesScores());
    fillReconstruction(*reconGrid, {data().env, model.fitted}, data());
}

// As the samples have length 1, all eigenvalues add up to their number.
void TcabfacForm::fillsummary() {
    const num::TarrayD &lambda = model.components->lambda;
    summaryGrid->setSize(lambda.size() + 1, 3);
    summaryGrid->setRow(0, {"PC", "Eigenvalue", "% variance"});
    for (int k = 1; k <= lambda.size(); ++k)
        summaryGrid->setRow(k, {k, lambda[k], fixedNumber(100 * lambda[k] / data().numrows, 2)});
}

void TcabfacForm::columnsplot1() {
    scatter.begin();
    scatter.addRows(scatter.onAxes(model.loadings), data());
    scatter.draw();
}

void TcabfacForm::columnsplot2() {
    drawLoadings(*scoreGraph,
                 {speciesScores().column(compoCombo->value()), data().speciesNames, "Score", tanColor});
}

void TcabfacForm::columnsplot3(const num::TarrayD &reconstructed) {
    const auto r = plotReconstruction(reconstruction, {data().env, reconstructed}, data(), true);
    r2Label->setText(r ? resultNumber(*r * *r) : QString());
    noticeOn(&reconstruction.view(), fallingNotice(r));
}

} // namespace ordination
