#include "morphometrics/outlines/outlinecomponentwindow.h"

#include "morphometrics/outlines/outlinerows.h"
#include "morphometrics/outlines/uncertainaxes.h"
#include "morphometrics/shapegraph.h"
#include "numerics/partcontext.h"

namespace morphometrics {

OutlineComponentWindow::OutlineComponentWindow(const QString &caption, const ComponentNames &names)
    : ShapeComponentWindow(caption, names) {
    showOnlyBusy();
    addSummary(Detach::No);
    modesSpin = spin("Modes:", 4, 40).initially(20);
    rotCheck = check("Invariant to rotation+start");
}

void OutlineComponentWindow::addComputeAndTabs() {
    button("Compute", recomputes());
    addScatterPlot(Scatter::Plain);
    addScores();

    addPage("Deformations");
    graph = addOutlineGraph(*this);
    addScoreOptions("Component:", 0.01);

    addLoadings();
    addScreePlot(Detach::No);
}

std::optional<Tmyarray> OutlineComponentWindow::read() {
    auto selected = getoutlines();
    if (selected && selected->numrows < 2) return refuse("At least 2 rows required");
    if (selected) warnOfDoubtfulGroups();
    return selected;
}

void OutlineComponentWindow::takeNewData() {
    compoCombo->setItems({});
    waitForCompute();
}

void OutlineComponentWindow::analysecoefficients(Method method) {
    run(
        [method = std::move(method), kmax = modesSpin->value(), rotinv = rotCheck->isChecked()](
            const Tmyarray &outlines, num::Task &task) -> num::ComponentAnalysis {
            num::PartContext fourier(task);
            const OutlineCoefficients coefficients = computefourier(outlines.arr, kmax, rotinv, fourier);
            task.takeNotices(fourier);
            if (!coefficients.sizevec.empty()) {
                if (!rotinv && varyMostlyInRotation(coefficients.efacoeffs, outlines.arr, fourier))
                    task.notice("The outlines differ in rotation or starting point, not only in shape. "
                                + (haveUncertainAxes(coefficients.efacoeffs)
                                       ? turnsAlike
                                       : "\"Invariant to rotation+start\" leaves only the shape"));
                return method(coefficients, outlines, task);
            }
            if (fourier.failed()) task.notice(fourier.message());
            task.fail("Error in EFA");
            return {};
        },
        [this](num::ComponentAnalysis &&result) { showcomponents(std::move(result)); });
}

QStringList OutlineComponentWindow::variablenames() const {
    return coefficientNames(components().meanshape.size() / 4);
}

void OutlineComponentWindow::columnsplot2() { drawOutline(*graph, fourierOutline(deformedshape())); }

} // namespace morphometrics
