#include "models/linear/glmform.h"

#include "graphics/charts/curveplot.h"
#include "models/curves/equationtext.h"
#include "models/selectedpoints.h"
#include "windows/resulttext.h"

namespace models {

TglimForm::TglimForm() : Analysis("Generalized linear model") {
    showOnlyBusy();
    addPage("Plot", Detach::Yes);
    graph = addGraph();
    distribCombo = choice<Distribution>("Distribution",
                                        {{"Normal", Distribution::normal},
                                         {"Gamma", Distribution::gamma},
                                         {"Binomial", Distribution::binomial},
                                         {"Poisson", Distribution::poisson}},
                                        recomputes());
    linkCombo = choice<Link>("Link function",
                             {{"Identity", Link::identity},
                              {"Reciprocal", Link::reciprocal},
                              {"Log", Link::log},
                              {"Logit", Link::logit}},
                             recomputes());
    flipCheck = check("Flip axes", redraws(&TglimForm::columnsplot));
    labelsCheck = check("Labels", redraws(&TglimForm::columnsplot));
    addPage("Statistics", Detach::Yes);
    statText = addText();
}

std::optional<DataRows> TglimForm::read() { return getcurvepairs(3); }

// Poisson begins with the log link; the one before comes back with another distribution.
void TglimForm::takeLinkOf(Distribution distribution) {
    const Distribution former = std::exchange(linkedTo, distribution);
    if (distribution == former) return;
    if (distribution == Distribution::poisson) {
        linkBefore = linkCombo->value();
        linkCombo->setValue(Link::log);
    } else if (former == Distribution::poisson && linkCombo->value() == Link::log) {
        linkCombo->setValue(linkBefore);
    }
}

void TglimForm::compute() {
    const Distribution distribution = distribCombo->value();
    takeLinkOf(distribution);
    const Link link = distribution == Distribution::binomial ? Link::logit : linkCombo->value();
    if (const char *why = unfitValues(data().y(), distribution, link))
        throw Refusal{why + (" in column " + data().colnames[1])};
    run([=](const DataRows &rows,
            num::Task &task) { return fitGlm(pointsOf(rows), distribution, link, task); },
        [this](const GlmFit &result) {
            fit = result;
            linkCombo->setValue(fit.link);
            if (fit.distribution == Distribution::binomial
                && std::ranges::any_of(data().y(), [](double y) { return y > 0 && y < 1; }))
                notice("Each proportion counts as one trial, so the errors and p are too large");
            fillstatistics();
            columnsplot();
        });
}

void TglimForm::fillstatistics() {
    ResultText text;
    const auto twoValues = [&](const char *label, const auto &value, const char *label2, double value2) {
        text << label << ind(100) << value << ind(200) << label2 << ind(300) << value2 << "<br>";
    };
    text.line("<b>Generalized linear model</b>");
    text.line(distribCombo->currentText() + " distribution, " + linkCombo->currentText().toLower() + " link")
        .line();
    text.line("<b>Dispersion <i>phi</i>:</b>",
              resultNumber(fit.dispersion) + (fit.dispersionAssumed() ? " (assumed)" : " (estimated)"));
    text.line();
    const int digits = parameterDigits(fit, pointsOf(data()));
    twoValues("<b>Slope <i>a</i>:</b>", estimateNumber(fit.slope, fit.slopeError, digits),
              "<b>Std. err. <i>a</i>:</b>", fit.slopeError);
    twoValues("<b>Intercept <i>b</i>:</b>", estimateNumber(fit.intercept, fit.interceptError, digits),
              "<b>Std. err. <i>b</i>:</b>", fit.interceptError);
    text.line().line("<b>Log likelihood:</b>", criterionNumber(fit.logLikelihood));
    twoValues("<b><i>G</i>:</b>", fit.G, "<b><i>p</i>(slope=0):</b>", fit.p);
    statText->setText(text);
}

void TglimForm::columnsplot() {
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.title = equationText(fit, pointsOf(data()));
    const CurvePlot plot(g, data().colnames[0], data().colnames[1]);
    plot.points(data().x(), data().y(), data(), labelsCheck->isChecked());
    const num::CurveSteps x = num::withLogSteps(evenlySpaced(rangeOf(data().x()), 100));
    plot.curve(x, mapped(x, fit));
    autoscale(g);
    graph->draw();
}

} // namespace models
