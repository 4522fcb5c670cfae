/*
 * Fits a polynomial of order 1 to 5 to pairs of x and y and shows it as plot, statistics and
 * residuals. A new order goes through compute, which stores the fit and then fills all three
 * pages. Flipping the axes or switching labels calls columnsplot alone, which draws from the
 * stored fit.
 */
#include "models/curves/polynomialform.h"

#include "document/wording.h"
#include "graphics/charts/curveplot.h"
#include "models/curves/equationtext.h"
#include "models/residualtable.h"
#include "models/selectedpoints.h"
#include "windows/resulttext.h"

#include <QLabel>

namespace models {

TpolynomialForm::TpolynomialForm() : Analysis("Polynomial fit") {
    showOnlyBusy();
    addPage("Plot", Detach::Yes);
    graph = addGraph();
    orderSpin = spin("Order:", 1, 5, recomputes()).initially(2);
    flipCheck = check("Flip axes", redraws(&TpolynomialForm::columnsplot));
    labelsCheck = check("Labels", redraws(&TpolynomialForm::columnsplot));
    chi2Label = value("chi^2:");
    aiccLabel = value("Akaike ICc:");
    r2Label = value("R^2:");
    FLabel = value("F:");
    pLabel = value("p:");
    addPage("Statistics", Detach::Yes);
    statText = addText();
    addPage("Residuals");
    grid = addGrid();
}

std::optional<DataRows> TpolynomialForm::read() { return getcurvepairs(3); }

void TpolynomialForm::compute() {
    run(
        [order = orderSpin->value()](const DataRows &rows, num::Task &task) {
            // A polynomial of order k needs k + 1 different x, so the order is lowered when there
            // are fewer. Order 5 with four different x becomes order 3, with a notice.
            const int different = differentValues(rows.x(), order + 1);
            if (different <= order)
                notice(task, QString("\"Order\" is %1: %2 different x determine no higher one")
                                 .arg(different - 1)
                                 .arg(different));
            return fitPolynomial(pointsOf(rows), different - 1, false, task);
        },
        [this](const PolynomialFit &result) {
            // Stored before the pages are filled, as fillstatistics and columnsplot read the
            // member.
            fit = result;
            // Shows the order that was fitted, which can be lower than the one asked for; there is
            // one coefficient more than the order.
            orderSpin->setValue(fit.a.size() - 1);
            fillstatistics();
            fillResidualTable(*grid, {"x", "y", "f(x)", "Residual"}, pointsOf(data()), fit);
            columnsplot();
        });
}

void TpolynomialForm::fillstatistics() {
    chi2Label->setText(resultNumber(fit.chisq));
    aiccLabel->setText(criterionNumber(fit.aicc));
    r2Label->setText(resultNumber(fit.r2));
    FLabel->setText(resultNumber(fit.F));
    pLabel->setText(resultNumber(fit.p));

    ResultText text;
    text << "<b>Polynomial regression, order " << fit.a.size() - 1 << "</b><br><br>";
    text.line("<b>chi<sup>2</sup>:</b>", fit.chisq);
    text.line("<b>Akaike ICc:</b>", criterionNumber(fit.aicc))
        .line("<b>Akaike IC:</b>", criterionNumber(fit.aic));
    text.line("<b>R<sup>2</sup>:</b>", fit.r2)
        .line("<b><i>F</i>:</b>", fit.F)
        .line("<b><i>p</i>:</b>", fit.p)
        .line();
    // At least 6 digits here, while the equation below starts from 4, so the listed coefficients
    // can be longer than those in the equation.
    const int digits = parameterDigits(fit, pointsOf(data()), 6);
    // j is the power of x, and its coefficient is at j + 1 because the vector counts from 1.
    for (int j = 0; j < fit.a.size(); ++j)
        text.line("<b>a<sub>" + QString::number(j) + "</sub>:</b>", resultNumber(fit.a[j + 1], digits));
    // The text page uses the decimal separator of the locale, unlike the title of the plot, which
    // keeps the point.
    statText->setText(
        text.line("<br><b>Equation:</b> " + equationText(fit, pointsOf(data()), Separator::Locale)));
}

void TpolynomialForm::columnsplot() {
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.title = equationText(fit, pointsOf(data()));
    const CurvePlot plot(g, data().colnames[0], data().colnames[1]);
    plot.points(data().x(), data().y(), data(), labelsCheck->isChecked());
    // The curve is drawn over the range of the data and not beyond it, from x of its own, so gaps
    // between the points do not make it angular.
    const num::CurveSteps x = num::withLogSteps(evenlySpaced(rangeOf(data().x()), 50));
    plot.curve(x, mapped(x, fit));
    autoscale(g);
    graph->draw();
}

} // namespace models
