/*
 * Lets the user fit a sum of sinusoids to two columns, with periods that are typed in, set by
 * default or searched for. A computation collects the settings first, fits in the task passed to
 * run(), and then stores the result, from which the labels, residual table and plot are filled.
 * The period fields serve as both input and output: new data or a search overwrites them, and the
 * next computation reads them back. Periods found by a search are remembered to warn about p
 * values when they are used again.
 */
#include "models/curves/sinusoidsform.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/curveplot.h"
#include "models/residualtable.h"
#include "models/selectedpoints.h"
#include "numerics/statistics/descriptive.h"
#include "windows/shared/valuebeside.h"

namespace models {

namespace {

// Sets how many rows and default periods are made. The "Partials" list must not offer more, as its
// value indexes both.
constexpr int mostComponents = 8;

// Rounds by writing the number as text and reading it back, keeping the period itself if the text
// cannot be read.
double rounded(double period) { return readNumber(generalNumber(period, 4)).value_or(period); }

// The defaults are the harmonics of the x range: for x from 0 to 12 they are 12, 6, 4, 3 and so
// on.
TarrayD defaultPeriods(Values x) {
    const auto [minx, maxx] = rangeOf(x);
    return mapped(num::evenSteps(1, mostComponents),
                  [range = maxx - minx](double k) { return rounded(range / k); });
}

} // namespace

TsinusoidalForm::TsinusoidalForm() : Analysis("Sum-of-sinusoids fit") {
    showOnlyBusy();
    addPage("Plot");
    graph = addGraph();
    nCombo = choice<int>("Partials", numberedItems({"1", "2", "3", "4", "5", "6", "7", "8"}));
    phaseCombo =
        choice<Phase>("Phase", {{"Free", Phase::free}, {"Cosines", Phase::cosines}, {"Sines", Phase::sines}});
    periodCheck = check("Fit periods");
    plotCombo = choice<Style>(
        "Plot style", {{"Graph", Style::Graph}, {"Points", Style::Points}, {"Spectrum", Style::Spectrum}},
        redraws(&TsinusoidalForm::columnsplot));
    button("Compute", recomputes());
    group("Components", [this] { addComponentRows(); });
    constLabel = value("Offset:");
    chi2Label = value("Chi-sq:");
    akaikeLabel = value("Akaike IC:");
    r2Label = value("R^2:");
    pLabel = value("p:");
    addPage("Residuals");
    grid = addGrid();
    resize(960, 600);
}

void TsinusoidalForm::addComponentRows() {
    QLabel *first = value(" ");
    first->setText("Period");
    for (const char *heading : {"Amplitude", "Phase"}) valueBeside(first)->setText(heading);
    // All rows are built once and only shown or hidden afterwards, so a period typed in a row
    // survives a temporary choice of fewer partials.
    for (int k = 1; k <= mostComponents; ++k) {
        const QString name = QString::number(k);
        // k is captured by value because the condition is evaluated after the loop has moved on.
        const Condition used = [this, k] { return k <= nCombo->value(); };
        NumberField *period =
            number(name, 1).complaint("A period must be a number above 0").visibleWhen(used);
        // The lower limit is the smallest normal positive double, which shuts out zero: the angles
        // and the spectrum divide by the period.
        period->setRange(std::numeric_limits<double>::min(), std::numeric_limits<double>::max());
        components.push_back({period, option(valueBeside(period, "Amplitude " + name)).visibleWhen(used),
                              option(valueBeside(period, "Phase " + name)).visibleWhen(used)});
    }
}

std::optional<DataRows> TsinusoidalForm::read() { return getcurvepairs(4); }

void TsinusoidalForm::compute() {
    const int numharms = nCombo->value();
    const Phase phase = phaseCombo->value();
    const bool search = periodCheck->isChecked(), isNew = hasNewData();
    // Each component needs one coefficient, or two when the phase is free, besides the offset.
    // Three free components therefore need 2 * 3 + 1 = 7 points.
    if (coefficientCount(numharms, phase) > data().size())
        throw Refusal{"Need at least " + QString::number(coefficientCount(numharms, phase)) + " data points"};
    TarrayD periods = defaultPeriods(data().x());
    periods.resize(numharms);
    // Typed periods are used only for data already seen and without a search. For new data the
    // fields still hold values meant for the previous selection.
    if (!isNew && !search)
        for (int k = 1; k <= numharms; ++k) periods[k] = components[k].period->value();
    // The settings are captured by value, so the work uses those in force when it was started and
    // reads no widgets.
    run(
        [=](const DataRows &rows, num::Task &task) {
            const Points points = pointsOf(rows);
            return fitSinusoids(points, search ? searchPeriods(points, numharms, phase, task) : periods,
                                phase, task, search);
        },
        [=, this](const SinusoidFit &result) {
            fit = result;
            // Fills all the rows, including hidden ones, so that choosing more partials later
            // starts from periods that suit this data. A search then overwrites just the first
            // rows below.
            if (isNew) setperiods(defaultPeriods(data().x()));
            TarrayD used;
            for (const Sinusoid &component : fit.components) used.push_back(rounded(component.period));
            // Periods found in earlier data say nothing about this data, so they must be forgotten
            // before the comparison below.
            if (isNew) found = {};
            if (search) setperiods(found = used);
            // Exact comparison works because both lists went through rounded(). The warning also
            // appears when the search is off but a field still holds a period found in these data.
            if (std::ranges::find_first_of(used, found) != used.end())
                notice("\"Fit periods\" makes p far too small: it holds for periods chosen beforehand");
            setlabels(phase);
            fillResidualTable(*grid, {"Given x", "Given y", "Fitted y", "Residual"}, pointsOf(data()), fit);
            columnsplot();
        });
}

void TsinusoidalForm::setperiods(Values periods) {
    for (int k = 1; k <= periods.size(); ++k) components[k].period->setValue(periods[k]);
}

// The phase comes from the computation rather than from its combo box, which may have been changed
// since.
void TsinusoidalForm::setlabels(Phase phase) {
    // Every row is cleared first, because the new fit may have fewer components than the last one.
    for (const ComponentRow &row : components) {
        row.amplitude->clear();
        row.phase->clear();
    }
    for (int k = 1; const Sinusoid &component : fit.components) {
        const ComponentRow &row = components[k++];
        // With a fixed phase the coefficient is shown with its sign, which amplitude() would lose,
        // and the phase cell stays blank.
        const double coefficient = phase == Phase::cosines ? component.cosine : component.sine;
        row.amplitude->setText(resultNumber(phase == Phase::free ? component.amplitude() : coefficient, 4));
        if (phase == Phase::free) row.phase->setText(resultNumber(component.phase(), 4));
    }
    constLabel->setText(estimateNumber(fit.offset, num::standardError(data().y()), 4));
    chi2Label->setText(resultNumber(fit.chisq));
    akaikeLabel->setText(criterionNumber(fit.akaike));
    r2Label->setText(resultNumber(fit.r2));
    pLabel->setText(resultNumber(fit.p));
}

void TsinusoidalForm::columnsplot() {
    const Style style = plotCombo->value();
    const QStringList names =
        style == Style::Spectrum ? QStringList{"Frequency", "Amplitude"} : data().colnames;
    grcontext &g = graph->begin();
    const CurvePlot plot(g, names[0], names[1]);
    if (style == Style::Spectrum) {
        // In the spectrum each component is a vertical line at its frequency, from 0 up to its
        // amplitude: a period of 4 stands at 0.25.
        for (const Sinusoid &component : fit.components)
            addline(g, Layer::Data, red, 1 / component.period, 0, 1 / component.period,
                    component.amplitude());
    } else {
        style == Style::Graph ? addpolyline(g, Layer::Over, blue, data().x(), data().y())
                              : plot.points(data().x(), data().y(), data(), false);
        // Asks for four curve points per data point but at least 200: 30 rows give 200, 60 rows
        // give 240. Short periods raise the number further.
        const num::CurveSteps x = fit.curvepoints(rangeOf(data().x()), std::max(4 * data().size(), 200));
        plot.curve(x, mapped(x, fit));
    }
    autoscale(g);
    graph->draw();
}

} // namespace models
