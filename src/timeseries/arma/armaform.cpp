/*
 * Connects the ARMA window's widgets to armaAnalysis(). A new column passes the checks in read(),
 * takeNewData() resets the range to the whole series, and compute() copies the settings into an
 * ArmaOptions that the computation uses in place of the widgets. When it is done, the result is
 * stored and then shown in labels, tables and plot, which read it from the member. The check boxes
 * just redraw from the stored result, while orders, range and shape call for a new computation.
 */
#include "timeseries/arma/armaform.h"

#include "dialogs/dialogs.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"
#include "windows/appearance.h"

namespace timeseries {

namespace {

// An empty field counts as -1, which lies outside the ranges used here and so brings the error and
// the fallback. The fallback itself is accepted even outside the range: with n = 4 First N would
// have to lie in 1..0, yet 1 passes.
int sampleIn(const CountField *field, int lowest, int highest, int otherwise) {
    const int typed = field->typed().value_or(-1);
    if (typed == otherwise || (typed >= lowest && typed <= highest)) return typed;
    dialogs().error("Invalid value");
    return otherwise;
}

QString termsOf(const QString &name, num::Values coefficients, int sign) {
    QString terms;
    // The sign is printed apart from the absolute value. With sign -1 a coefficient of -0.5 gets a
    // plus, as it moves to the right side of the equation.
    for (int lag = 1; lag <= coefficients.size(); ++lag)
        terms += QString(" %1\u00a0%2\u00a0%3(t−%4)")
                     .arg(sign * coefficients[lag] < 0 ? "−" : "+",
                          resultNumber(std::abs(coefficients[lag]), 4), name)
                     .arg(lag);
    return terms;
}

// The table has the AR coefficients as on the left side, beside x(t).
QString equationOf(const ArmaAnalysis &fit) {
    // interventionAt() sets the magnitude whenever samples remain outside the range, so a missing
    // one marks a fit of the whole series.
    const bool isOfWhole = num::isMissing(fit.intervention.magnitude);
    return "x(t) = e(t)" + termsOf("x", fit.alpha, -1) + termsOf("e", fit.beta, 1)
         + "\n\nx: the series less its mean" + (isOfWhole ? "" : " from First N to Last N")
         + "\ne: the residuals";
}

} // namespace

TarmaForm::TarmaForm() : Analysis("ARMA models") {
    graph = addPlotTab(*this, "Time", "Signal");
    graph->graph().grid = true;
    pSpin = spin("AR coeffs", 0, 9, recomputes()).initially(2);
    qSpin = spin("MA coeffs", 0, 9, recomputes());
    lhoodLabel = addResultLabel(*this, "Log l.hood:");
    akaLabel = addResultLabel(*this, "Akaike IC:");
    dataCheck = check("Data", redraws(&TarmaForm::columnsplot)).checked();
    residualCheck = check("Residual", redraws(&TarmaForm::columnsplot)).checked();
    group("Intervention analysis", [this] {
        // Both fields hold 1 only until takeNewData() enters the range of the actual series.
        firstNedit = count("First N", 1, recomputes());
        lastNEdit = count("Last N", 1, recomputes());
        shapeRadios = radios<InterventionShape>(
            "Intervention model", {{"Step", InterventionShape::Step}, {"Pulse", InterventionShape::Pulse}},
            recomputes());
        magLabel = addResultLabel(*this, "Magnitude:");
        errLabel = addResultLabel(*this, "Stand. error:");
        deltaLabel = addResultLabel(*this, "Delta:");
        interventCheck = check("Plot intervention", redraws(&TarmaForm::columnsplot));
    });
    residualGrid = addNumbersTab(*this, "Residuals");
    coefficientGrid = addNumbersTab(*this, "Coefficients");
    equationLabel = addResultLabel(*this, "Model:");
    equationLabel->setWordWrap(true);
    equationLabel->setFixedWidth(scaled(240, font()));
    optimizationGrid = addNumbersTab(*this, "Optimization");
    showOnlyBusy();
}

std::optional<DataRows> TarmaForm::read() {
    showRoles({}, timeRunsDown);
    // Gaps are kept so that the next check can refuse them. Without a column both checks are
    // skipped and the empty optional is passed on.
    auto column = getonecolumn("One column not selected", {4, tooFewValuesInSeries}, Gaps::Kept);
    if (column && num::hasMissing(column->x())) return refuse("Missing values not supported");
    if (column && num::allEqual(column->x())) return refuse(zeroVarianceInColumn);
    return column;
}

// The window opens also when these orders fail, as others may do.
void TarmaForm::takeNewData() {
    keepWithoutResults();
    emptyResults();
    // The old range may not fit the new series, so both fields are set before compute() reads
    // them.
    firstNedit->setValue(1);
    lastNEdit->setValue(data().size());
    compute();
}

void TarmaForm::compute() {
    const int n = data().size();
    // First N ends at n - 4, which leaves at least five values up to the end: with n = 10 it may
    // be 6, for samples 6 to 10. That one of the two ends is included is checked by
    // armaAnalysis().
    const ArmaOptions options{pSpin->value(), qSpin->value(), sampleIn(firstNedit, 1, n - 4, 1),
                              sampleIn(lastNEdit, 4, n, n), shapeRadios->value()};
    run([options](const DataRows &column,
                  num::Task &task) { return armaAnalysis(column.x(), options, task); },
        [this, options](ArmaAnalysis computed) {
            // Must come first, as the three methods called below read the member. The fields then
            // get the values really used, so a refused entry doesn't stay beside results that it
            // had no part in.
            result = std::move(computed);
            firstNedit->setValue(options.firstsamp);
            lastNEdit->setValue(options.lastsamp);
            fillLabels();
            filltables();
            columnsplot();
        });
}

void TarmaForm::fillLabels() {
    lhoodLabel->setText(criterionNumber(result.logLikelihood, 4));
    akaLabel->setText(fixedNumber(result.aic, 2));
    showResult(magLabel, result.intervention.magnitude);
    showResult(errLabel, result.intervention.standardError);
    showResult(deltaLabel, result.intervention.delta);
}

void TarmaForm::filltables() {
    const Intervention &intervention = result.intervention;
    // The residuals and the effect both cover the whole series, also where only a part was fitted,
    // so the rows match sample by sample.
    showColumns(residualGrid, {countingColumn("i", 1, result.e.size()),
                               {"Residual", result.e, seriesDigits},
                               {"Intervention", intervention.effect, seriesDigits}});
    showColumns(coefficientGrid, {{"AR", result.alpha, 6}, {"MA", result.beta, 6}});
    equationLabel->setText(equationOf(result));
    showColumns(optimizationGrid, {{"Delta", intervention.deltavec, 6}, {"SE", intervention.sevec, 6}});
}

void TarmaForm::columnsplot() {
    grcontext &g = graph->begin();
    if (dataCheck->isChecked()) addbrokenline(g, blue, data().x());
    if (residualCheck->isChecked()) addbrokenline(g, red, result.e);
    if (interventCheck->isChecked()) addbrokenline(g, green, result.intervention.effect);
    // Comes after the lines, as the axes are fitted to what has been added.
    autoscale(g, Rounded::Y);
    graph->draw();
}

} // namespace timeseries
