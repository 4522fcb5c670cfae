/*
 * Shows a spiral fit to two columns, with the parameters as text and the fitted curve over the
 * points. A computation stores its result, and both the text and the plot are made from that.
 * Changing the spiral type therefore computes again, while extrapolation and labels only redraw.
 */
#include "models/curves/spiralform.h"

#include "graphics/charts/curveplot.h"
#include "graphics/viewport.h"
#include "models/selectedpoints.h"
#include "numerics/statistics/descriptive.h"
#include "windows/resulttext.h"

#include <QLabel>

#include <numbers>

namespace models {

TlogspiralForm::TlogspiralForm() : Analysis("Logarithmic spiral fit") {
    showOnlyBusy();
    addPage("Plot");
    graph = addGraph();
    // Together with equalscales() in columnsplot(), this keeps the angles of the spiral true on
    // screen.
    graph->setSquare(true);
    typeGroup = radios<SpiralType>(
        "Spiral type", {{"Logarithmic", SpiralType::logarithmic}, {"Archimedes", SpiralType::archimedes}},
        recomputes());
    extraCheck = check("Extrapolate inwards", redraws(&TlogspiralForm::columnsplot));
    labelsCheck = check("Labels", redraws(&TlogspiralForm::columnsplot));
    wLabel = value("W:");
    addPage("Numbers");
    statText = addText();
}

std::optional<DataRows> TlogspiralForm::read() {
    auto points = getpairs("Two columns must be selected", {}, {3, "Need at least 3 rows"});
    // The order of the rows is stated as a role because the fit follows the points from one to the
    // next; sorting them would change the result.
    if (points) showRoles({"x", "y"}, points->colnames, inRowOrder);
    return points;
}

void TlogspiralForm::compute() {
    run(
        [type = typeGroup->value()](const DataRows &rows, num::Task &task) {
            const SpiralFit result = fitSpiral(pointsOf(rows), type);
            // An infinite rms means that no centre tried gave a usable fit, so there are no
            // parameters to show.
            if (!std::isfinite(result.rms)) task.fail("No spiral fits these points");
            return result;
        },
        [this](const SpiralFit &result) {
            fit = result;
            setlabels();
            columnsplot();
        });
}

void TlogspiralForm::setlabels() {
    wLabel->setText(resultNumber(fit.expansion()));
    ResultText text(130);
    if (fit.spirtype == SpiralType::logarithmic) {
        // The sign of b only tells which way the spiral winds, as its mirror image has the
        // opposite sign, so the size alone is shown.
        text.line("<b>Scale <i>a</i>:</b>", fit.afit).line("<b>Exponent <i>b</i>:</b>", std::abs(fit.bfit));
        text.line("<b>Expansion ratio <i>W</i>:</b>", fit.expansion());
    } else {
        text.line("<b>Inner radius <i>a</i>:</b>", fit.afit)
            .line("<b>Expansion factor <i>b</i>:</b>", fit.expansion());
    }
    text.line("<b>Center <i>x</i>:</b>", estimateNumber(fit.xfit, num::standardError(data().x())));
    text.line("<b>Center <i>y</i>:</b>", estimateNumber(fit.yfit, num::standardError(data().y())));
    text.line("<b>MSE:</b>", fit.rms * fit.rms);
    // The angles are unwrapped, so this can exceed a full turn: 7.854 radians are shown as 450
    // degrees.
    statText->setText(
        text.line("<b>Angle (degrees):</b>", (fit.angles.upper - fit.angles.lower) * 180 / std::numbers::pi));
}

void TlogspiralForm::columnsplot() {
    grcontext &g = graph->begin();
    const CurvePlot plot(g, "x", "y");
    plot.points(data().x(), data().y(), data(), labelsCheck->isChecked());
    addpoint(g, Layer::Over, red, fit.xfit, fit.yfit, otype::Cross);
    const Points curve = fit.curve(extraCheck->isChecked());
    plot.curve(curve.x, curve.y);
    autoscale(g);
    // Applied after autoscale(), which has to set the ranges before they can be made equal.
    equalscales(g);
    graph->draw();
}

} // namespace models
