#include "spatial/directional/circularcorrelationform.h"

#include "spatial/directional/circulartexts.h"
#include "spatial/directional/circulartwosamples.h"
#include "spatial/directional/directions.h"

namespace spatial {

namespace {

QString reportOf(const DataRows &pairs, const CircularCorrelation &c) {
    ResultText text = headedBy(pairs.colnames[0], pairs.colnames[1]);
    text.line("<b><i>N</i>:</b>", pairs.size());
    text.both("Mean", meanText(c.mean1, pairs.x()), meanText(c.mean2, pairs.y())).line();
    text << "<b>Circular correlation coefficient <i>R</i> :</b>" << ind(250) << c.R << "<br><br>";
    text.line("<b>Jammalamadaka-Sengupta test for circular correlation</b>");
    addSideBySide(text, "<i>T</i> :", c.T, "<i>p</i> (uncorr):", c.p);
    return text;
}

} // namespace

TcircCorrForm::TcircCorrForm() : Analysis("Circular correlation") {
    report = addText();
    orientationsCheck = check("Axial (orientations)", recomputes());
    resize(700, 300);
}

void TcircCorrForm::compute() {
    run(
        [axial = orientationsCheck->isChecked()](const DataRows &pairs, num::Task &task) {
            warnOfRadians({pairs.x(), pairs.y()}, task);
            if (!axial) warnOfAxes({pairs.x(), pairs.y()}, task);
            return correlateDirections(pairs.x(), pairs.y(), axial);
        },
        [this](const CircularCorrelation &result) { report->setText(reportOf(data(), result)); });
}

} // namespace spatial
