/*
 * Hands the event times to pointEventTests and sets out its two tests as text, with the statistics
 * on the left and the p values on the right.
 */
#include "timeseries/pointeventsform.h"

#include "timeseries/pointevents.h"
#include "windows/resulttext.h"

namespace timeseries {

namespace {

QString report(const PointEventTests &tests) {
    ResultText text(120);
    // Completes a line that has been begun and ends it, so the text written before it must not end
    // the line itself.
    const auto p = [&](const QString &name, double value) {
        text << ind(200) << "<b><i>p</i> " << name << ":</b>" << ind(320) << value << "<br>";
    };
    text << "<b>Density trend (Laplace test)</b><br><br><b><i>U</i>:</b>" << ind(120) << tests.U;
    p("(no trend)", tests.pTrend);
    p("Monte Carlo", tests.pTrendSimulated);
    text << "<br><b>Exp test for Poisson process</b><br><br>";
    text.line("<b>Mean waiting time:</b>", tests.waitingTime).line("<b><i>M</i> statistic:</b>", tests.M);
    text << "<b>Expected <i>M</i>:</b>" << ind(120) << tests.expectedM;
    // This p belongs to Z on the next line, not to the expected M beside it.
    p("(Poisson)", tests.pPoisson);
    text << "<b><i>Z</i>:</b>" << ind(120) << tests.Z;
    p("Monte Carlo", tests.pPoissonSimulated);
    return text;
}

} // namespace

TpointeventsForm::TpointeventsForm() : Analysis("Point events") {
    text = addText();
    resize(560, 300);
}

void TpointeventsForm::compute() {
    run(pointEventTests, [this](const PointEventTests &tests) { text->setText(report(tests)); });
}

} // namespace timeseries
