/*
 * Lets the user choose an equation, fits it to pairs of x and y and shows parameters, criterion
 * and curve. A change of equation, constant or confidence goes through compute, which fits from
 * the selected rows and stores a Result; setlabels and columnsplot then read that and the data.
 * Labels only redraws from the stored result. The equation list is indexed by the value of
 * Equation, both when it is read and when it is set.
 */
#include "models/curves/nonlinearform.h"

#include "graphics/charts/curveplot.h"
#include "models/curves/equationtext.h"
#include "models/selectedpoints.h"
#include "windows/resulttext.h"
#include "windows/shared/describedlist.h"
#include "windows/shared/valuebeside.h"

namespace models {

namespace {

// Must stay in the order of Equation: compute takes the equation from the row chosen in the list,
// and later selects the row by the number of the equation.
const std::pair<Equation, DescribedItem> equations[] = {
    {Equation::linear, {"Linear", "with slope, intercept", "<i>y = ax + b</i>"}},
    {Equation::quadratic, {"Quadratic", "2nd order polynomial", "<i>y = ax</i><sup>2</sup><i> + bx + c</i>"}},
    {Equation::power, {"Power", "Allometric equation", "<i>y = ax<sup>b</sup> + c</i>"}},
    {Equation::exponential, {"Exponential", "Increase or decay", "<i>y = ae<sup>bx</sup> + c</i>"}},
    {Equation::vonBertalanffy,
     {"von Bertalanffy", "Growth model", "<i>y = a</i>(1 − <i>be<sup>−cx</sup></i>)"}},
    {Equation::michaelis, {"Michaelis", "Michaelis-Menten", "<i>y = ax</i> / (<i>b + x</i>)"}},
    {Equation::logistic, {"Logistic", "Sigmoidal", "<i>y = a</i> / (1 + <i>be<sup>−cx</sup></i>)"}},
    {Equation::gompertz, {"Gompertz", "Growth model", "<i>y = a</i> exp(<i>be<sup>cx</sup></i>)"}},
    {Equation::gaussian,
     {"Gaussian", "Normal distribution",
      "<i>y = a</i> exp(−(<i>x − b</i>)<sup>2</sup> / 2<i>c</i><sup>2</sup>)"}},
    {Equation::hill,
     {"Hill", "Hill's sigmoidal",
      "<i>y = d</i> + (<i>a − d</i>) / (1 + (<i>b</i>/<i>x</i>)<sup><i>c</i></sup>)"}}};

QList<DescribedItem> equationItems() {
    QList<DescribedItem> items;
    for (const auto &[equation, item] : equations) items.append(item);
    return items;
}

} // namespace

TnonlinearForm::TnonlinearForm() : Analysis("Nonlinear fit") {
    graph = addGraph();
    functionList = addDescribedList(*this, "Function", equationItems(), recomputes());
    zeroCheck = check("Zero constant", recomputes());
    confCheck = check("95% confidence", recomputes());
    labelsCheck = check("Labels", redraws(&TnonlinearForm::columnsplot));
    for (const QString name : {"a", "b", "c", "d"}) {
        // The number is fixed now, before the label is appended, so a gets 1 and d gets 4. The fit
        // is looked up whenever the condition is evaluated, so the labels follow the current
        // equation.
        const Condition used = [this, number = parameterLabels.size() + 1] {
            return number <= result.fit.parameterCount();
        };
        QLabel *label = value(name + ":").visibleWhen(used);
        parameterLabels.push_back({label, valueBeside(label, "Interval of " + name)});
    }
    aicLabel = value("Akaike IC:");
    resize(940, 620);
}

std::optional<DataRows> TnonlinearForm::read() { return getcurvepairs(3); }

void TnonlinearForm::compute() {
    // New data start with the straight line, whatever the list shows; the list is set to match
    // once the result is in.
    const Equation equation = hasNewData() ? Equation::linear : equations[functionList->value()].first;
    // The settings are captured by value, so the first function works without the controls. The
    // second takes over its result and updates the window.
    run(
        [equation, zeroConstant = zeroCheck->isChecked(),
         bootstrap = confCheck->isChecked()](const DataRows &rows, num::Task &task) {
            const Points points = pointsOf(rows);
            Result found{fitCurve(points, equation, zeroConstant, task), 0, {}, {}};
            // Nothing further is derived from a failed fit. One that merely did not converge goes
            // on, with a notice.
            if (task.failed()) return found;
            if (!found.fit.converged) task.notice("The fit did not converge");
            // The curve and its band share these x, so they have to be known before the bootstrap.
            found.curvex = found.fit.curvepoints(rangeOf(points.x));
            found.akaike = akaikeCriterion(found.fit, points);
            if (bootstrap) found.intervals = bootstrapCurve(found.fit, points, found.curvex, task);
            // A failed bootstrap costs the intervals alone; the fit is still shown.
            if (bootstrap && !found.intervals) task.notice("Bootstrapping failed");
            return found;
        },
        [this](Result &&found) {
            // Stored first, as setlabels, columnsplot and the conditions of the parameter labels
            // read it.
            result = std::move(found);
            functionList->setValue(static_cast<int>(result.fit.equation));
            setlabels();
            columnsplot();
        });
}

void TnonlinearForm::setlabels() {
    const TarrayD parameters = result.fit.parameters();
    // One count of digits serves all parameters, since it is judged by the curve they give
    // together.
    const int digits = parameterDigits(result.fit, pointsOf(data()));
    // Runs over all four labels, not just the parameters in use, so that text from an earlier
    // equation with more of them is cleared.
    for (int j = 1; j <= parameterLabels.size(); ++j) {
        const bool used = j <= parameters.size();
        parameterLabels[j].value->setText(used ? resultNumber(parameters[j], digits) : QString());
        parameterLabels[j].interval->setVisible(used && result.intervals);
        if (!used || !result.intervals) continue;
        const auto &[lower, upper] = result.intervals->parameters;
        const num::Interval limits{lower[j], upper[j]};
        // Replaces the text set above, now that the limits can be taken into account as well.
        parameterLabels[j].value->setText(estimateNumber(parameters[j], limits, digits));
        parameterLabels[j].interval->setText(commaInterval(limits, 4));
    }
    aicLabel->setText(criterionNumber(result.akaike));
}

void TnonlinearForm::columnsplot() {
    grcontext &g = graph->begin();
    g.title = equationText(result.fit, pointsOf(data()));
    const CurvePlot plot(g, data().colnames[0], data().colnames[1]);
    plot.curve(result.curvex, mapped(result.curvex, result.fit));
    // Without intervals the curve stands alone.
    if (result.intervals)
        plot.band(result.curvex, result.intervals->curve.lower, result.intervals->curve.upper);
    plot.points(data().x(), data().y(), data(), labelsCheck->isChecked());
    // Comes after curve, band and points have been added, so that the axes can take them all in.
    autoscale(g);
    graph->draw();
}

} // namespace models
