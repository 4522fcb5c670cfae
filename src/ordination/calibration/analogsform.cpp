/*
 * Runs the modern analog technique on a selected table and shows the fit, the dissimilarities and
 * the reconstructed values. read splits the rows into modern and downcore samples and turns the
 * taxa into proportions. Choosing a measure starts newdistance, which replaces the matrix and the
 * suggested threshold; compute reuses that matrix with the typed settings, or measures first when
 * there is none or the data are new. The work passed to run uses captured copies and its samples,
 * and the members change only in the functions that receive its results.
 */
#include "ordination/calibration/analogsform.h"

#include "document/wording.h"
#include "graphics/charts/histogram.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/subarrays.h"
#include "ordination/calibration/reconstructionviews.h"
#include "windows/selecteddata.h"

#include <QLabel>

namespace ordination {

TMATForm::TMATForm() : Analysis("Modern Analog Technique") {
    using enum AnalogMeasure;
    using enum AnalogWeights;
    Effect measureAnew = recomputes(&TMATForm::newdistance);
    measureAnew.waits = [] { return true; }; // the reconstructions do
    addPage("Plot");
    scatter.addTo(*this, redraws(&TMATForm::plot), {.centred = false});
    corrCombo = choice<AnalogMeasure>("Dissimilarity measure",
                                      {{"Manhattan", Manhattan},
                                       {"Squared Euclidean", SquaredEuclidean},
                                       {"Squared cosine", SquaredCosine},
                                       {"Canberra", Canberra},
                                       {"Sqrd std Euclidean", SquaredStandardised},
                                       {"Squared chord", SquaredChord},
                                       {"Squared chi2", SquaredChi2},
                                       {"Bray-Curtis", BrayCurtis}},
                                      measureAnew)
                    .initially(SquaredChord);
    weightCombo = choice<AnalogWeights>(
        "Weighting",
        {{"Equal", Equal}, {"Inverse dissimilarity", InverseDissimilarity}, {"Inverse rank", InverseRank}});
    distEdit = number("Dist. thresh.:", 0);
    NanaEdit = count("N analogs:", 5);
    jumpCheck = check("Jump method");
    jumpEdit = number("Jump level:", 0);
    jumpEdit->setText(fixedNumber(0, 2));
    recomputeButton();
    scatter.addRowCheck(&PointPlot::rowlabels, "Row labels");
    scatter.addRowCheck(&PointPlot::ellipses, "95% ellipses");
    scatter.addRowCheck(&PointPlot::convexhulls, "Convex hulls");
    r2Label = value("R2:");

    addPage("Dissimilarities");
    distanceGraph = addGraph();
    distanceGraph->graph().xlabeltext = "Distance";
    distanceGraph->graph().ylabeltext = "Frequency";
    semivariogram.addTo(*this);
    addPage("Reconstructions");
    reconGrid = addGrid();
    addPage("Cross validation");
    crossvalGrid = addGrid();

    // None of these settings enters the dissimilarities, so the histogram and the semivariogram
    // don't depend on them.
    for (QWidget *rule :
         std::initializer_list<QWidget *>{weightCombo, distEdit, NanaEdit, jumpCheck, jumpEdit})
        option(rule).onlyFor({&scatter.view(), reconGrid, crossvalGrid});
}

std::optional<AnalogSamples> TMATForm::read() {
    auto table = getarray(byPlaceWithGroups);
    if (!table) return std::nullopt;
    num::TarrayD env = table->arr.column(1);
    // The first missing environmental value marks where the downcore samples begin. From there on
    // all must be missing, since the matrix takes its columns from the first rows.
    const auto downcore = std::ranges::find_if(env, num::isMissing);
    if (downcore == env.begin()) return refuse("No modern samples specified");
    if (downcore == env.end()) return refuse("No downcore samples specified");
    if (!std::all_of(downcore, env.end(), num::isMissing))
        return refuse("Modern and downcore samples must be in contiguous rows");
    env.resize(static_cast<int>(downcore - env.begin()));
    if (env.size() < 2) return refuse("At least 2 modern samples required");

    num::TarrayDD proportions = num::columnsFrom(table->arr, 2, table->numcolumns - 1);
    notice(leftOutOfPairs(unknownsOf(table->colnames.mid(1), proportions), CellsOf::Taxa));
    for (int i = 1; i <= proportions.rows(); ++i) {
        const QString row = "Row " + table->rownames[i - 1];
        const double sum = num::total(proportions[i]);
        // Checked before the sum, as values of both signs could cancel to 0 and bring up the wrong
        // message.
        if (std::ranges::any_of(proportions[i], [](double value) { return value < 0; }))
            return refuse(row + " has a negative value");
        if (sum == 0) return refuse(row + " has sum zero - please remove");
        // Dividing by an infinite sum would turn the finite values into zeros.
        if (!std::isfinite(sum)) return refuse(row + " has too large a sum");
        for (double &value : proportions[i])
            if (!num::isMissing(value)) value /= sum;
    }
    // Has to come before the return, which moves the table away.
    showRoles({{"environmental variable", {table->colnames.first()}}, {"species", table->colnames.mid(1)}});
    return AnalogSamples{std::move(*table), std::move(env), std::move(proportions)};
}

// The threshold goes through the text that the field shows, so 0.123456 is used as 0.1235 and a
// later recompute with the unchanged field gives the same results. After a failure the matrix is
// empty and the threshold 0.
TMATForm::Distances TMATForm::measure(const AnalogSamples &samples, AnalogMeasure measure, num::Task &task) {
    const auto matrix = std::make_shared<num::TarrayDD>(
        analogDissimilarities(samples.proportions, samples.env.size(), measure, task));
    return {matrix, readNumber(generalNumber(compute_threshold(*matrix), 4)).value_or(0)};
}

void TMATForm::newdistance() {
    distances = {}; // also if this measure fails
    run([chosen = corrCombo->value()](const AnalogSamples &samples,
                                      num::Task &task) { return measure(samples, chosen, task); },
        [this](Distances &&found) { takeDistances(std::move(found)); });
}

// A new matrix brings its own suggested threshold into the field. Results computed from the matrix
// already held come back with the same pointer, and then what the user typed stays.
void TMATForm::takeDistances(Distances found) {
    if (found.matrix != distances.matrix) distEdit->setValue(found.threshold);
    distances = std::move(found);
}

void TMATForm::compute() {
    // A matrix of earlier data would not match the new rows, so it is dropped here. Otherwise the
    // threshold comes from the field, whether it was suggested or typed.
    const Distances known = hasNewData() ? Distances() : Distances{distances.matrix, distEdit->value()};
    const AnalogRule typed{weightCombo->value(), 0, NanaEdit->value(), jumpCheck->isChecked(),
                           jumpEdit->value()};
    run(
        [known, typed, chosen = corrCombo->value()](const AnalogSamples &samples, num::Task &task) {
            Result result;
            result.distances = known.matrix ? known : measure(samples, chosen, task);
            // A failed or stopped measurement may leave no usable matrix for the steps below.
            if (task.failed() || task.stopAsked()) return result;
            const num::TarrayDD &matrix = *result.distances.matrix;
            AnalogRule rule = typed;
            // Known only now, because measuring may just have produced it; until here the rule
            // holds 0.
            rule.dist_threshold = result.distances.threshold;
            result.all = reconstructByAnalogs(matrix, samples.env, rule);
            // The first values belong to the modern samples, each estimated without itself, so set
            // against the observed ones they are the cross-validation.
            result.modern = {samples.env, num::TarrayD(result.all.head(samples.env.size()))};
            checkReconstruction(result.modern, task);
            result.pairs = num::variogramPairs(samples.env, [&](int i, int j) { return matrix[i][j]; });
            return result;
        },
        [this](Result &&result) {
            // The members must be set before they are shown: fillrecon reads distances, and plot
            // and the cross-validation grid read modern.
            takeDistances(std::move(result.distances));
            modern = std::move(result.modern);
            plot();
            plotdistances(result.pairs);
            // Keeps the pairs, so another number of bins needs no new dissimilarities. They are
            // moved here and must have been drawn in the histogram before.
            semivariogram.setSource([pairs = std::move(result.pairs)](int numbins, num::Context &) {
                return num::calcbins(pairs, numbins);
            });
            fillrecon(result.all);
            fillReconstruction(*crossvalGrid, modern, data());
        });
}

// Also called alone when a plot option changes, so it works from the stored points. R2 hides the
// sign, 0.64 for an r of 0.8 or -0.8, which is why the notice is given r itself.
void TMATForm::plot() {
    const auto r = plotReconstruction(scatter, modern, data(), false);
    r2Label->setText(r ? resultNumber(*r * *r, 4) : QString());
    noticeOn(&scatter.view(), fallingNotice(r));
}

// Shows modern samples only, because the pairs were formed over the environmental values, which
// end where the downcore samples begin.
void TMATForm::plotdistances(const num::VariogramPairs &pairs) {
    double start = 0, end = num::missing;
    grcontext &g = distanceGraph->begin();
    addhistogram(g, pairs.dvec, start, end, {.colindex = 1, .color = blue, .bins = 50});
    autoscale(g, Rounded::Y);
    distanceGraph->draw();
}

// Lists the downcore samples alone, below a header in row 0: with 30 modern samples, sample 31
// goes to row 1. The names count from 0, hence i - 1.
void TMATForm::fillrecon(const num::TarrayD &values) {
    const int nmod = data().env.size();
    num::TarrayI withoutAnalog;
    // Such a sample still shows a value, that of its nearest modern sample, so the grid marks it.
    // The third column appears only when there is something to mark.
    for (int i = nmod + 1; i <= values.size(); ++i)
        if (lacksAnalog(*distances.matrix, i, distances.threshold)) withoutAnalog.push_back(i - nmod);
    reconGrid->setSize(values.size() - nmod + 1, withoutAnalog.empty() ? 2 : 3);
    reconGrid->setRow(0, {"Sample", data().colnames.first()});
    for (int i = nmod + 1; i <= values.size(); ++i)
        reconGrid->setRow(i - nmod, {data().rownames[i - 1], {values[i], seriesDigits}});
    if (!withoutAnalog.empty()) reconGrid->setCell(0, 2, "Analogs");
    for (const int row : withoutAnalog) reconGrid->setCell(row, 2, "none");
}

} // namespace ordination
