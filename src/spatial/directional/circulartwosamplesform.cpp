#include "spatial/directional/circulartwosamplesform.h"

#include "spatial/directional/circulartexts.h"
#include "spatial/directional/circulartwosamples.h"
#include "spatial/directional/directions.h"

namespace spatial {

namespace {

QString reportOf(const Sample &first, const Sample &second, const CircularComparison &c) {
    ResultText text = headedBy(first.name, second.name);
    addSideBySide(text, "<i>N</i>:", first.values.size(), "<i>N</i> :", second.values.size());
    text.both("Mean", meanText(c.mean1, first.values), meanText(c.mean2, second.values));
    addSideBySide(text, "Rayleigh´s <i>R</i>:", c.R1, "Rayleigh´s <i>R</i> :", c.R2);
    text.line()
        .line("<b>Watson-Williams test for equal means</b>")
        .line("<b>Overall <i>kappa</i> :</b>", c.kappa)
        .line("<b>Overall <i>R</i> :</b>", c.R);
    addSideBySide(text, "<i>U</i> :", c.F, "<i>p</i> (same mean):", c.meanP);
    text.line().line("<b>Mardia-Watson-Wheeler test for equal distributions</b>");
    addSideBySide(text, "<i>W</i> :", c.W, "<i>p</i> (same):", c.sameP);
    return text;
}

} // namespace

TcircTwoForm::TcircTwoForm() : Analysis("Circular analysis, two samples") {
    report = addText();
    orientationsCheck = check("Axial (orientations)", recomputes());
    resize(700, 360);
}

std::optional<Samples> TcircTwoForm::read() {
    const auto columns = getnumbers(2, "Two columns must be selected");
    if (!columns) return std::nullopt;
    if (columns->columnlist[0].n < 2 || columns->columnlist[1].n < 2)
        return refuse("More than one value must be given");
    Samples samples = samplesof(*columns);
    warnOfUnusedGroups(samples);
    return samples;
}

void TcircTwoForm::compute() {
    run(
        [axial = orientationsCheck->isChecked()](const Samples &samples, num::Task &task) {
            warnOfRadians({samples[0].values, samples[1].values}, task);
            if (!axial) warnOfAxes({samples[0].values, samples[1].values}, task);
            return compareDirections(samples[0].values, samples[1].values, axial, task);
        },
        [this](const CircularComparison &result) {
            report->setText(reportOf(data()[0], data()[1], result));
        });
}

} // namespace spatial
