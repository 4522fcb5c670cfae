/*
 * Connects the choices in the window with eventSpectrum() and shows its result as a graph and a
 * table. Shape and wrapping change the calculation and start it again, while the other two boxes
 * redraw from the stored result. When a calculation ends, the result is stored first, since
 * columnsplot() takes its curves from there.
 */
#include "timeseries/spectral/eventspectrumform.h"

namespace timeseries {

TpointspectrumForm::TpointspectrumForm() : Analysis("Point events spectrum") {
    graph = addPlotTab(*this, "Period", "R");
    gammaRadios =
        radios<int>("Gamma shape", {{"k=1 (exponential)", 1}, {"k=2", 2}, {"k=3", 3}}, recomputes());
    wrapCheck = check("Wrapping correction", recomputes()).checked();
    sigCheck = check("95% significance", redraws(&TpointspectrumForm::columnsplot)).checked();
    phaseCheck = check("Phases", redraws(&TpointspectrumForm::columnsplot));
    grid = addNumbersTab(*this);
}

void TpointspectrumForm::compute() {
    // The choices are read before the run and captured by value, so the calculation itself touches
    // no widget.
    const EventSpectrumOptions options{gammaRadios->value(), wrapCheck->isChecked()};
    run([options](const num::TarrayD &times, num::Task &task) { return eventSpectrum(times, options, task); },
        [this](EventSpectrum computed) {
            result = std::move(computed);
            columnsplot();
            // Of dates such as Julian days the first digits are all alike.
            const int phaseDigits = estimateDigits(data()[1], result.periodvec[1] / 10, 6);
            showColumns(grid, {{"Period", result.periodvec, 6},
                               {"R", result.Rvec, 6},
                               {"95% level", result.sigvec, 6},
                               {"Phase", result.phasevec, phaseDigits}});
        });
}

// Phases are times and R is a share of 1, so they take turns on the y axis. The 95% level belongs
// to R and is left out while phases are shown.
void TpointspectrumForm::columnsplot() {
    grcontext &g = graph->begin();
    if (phaseCheck->isChecked()) {
        g.ylabeltext = "Phase";
        addpolyline(g, Layer::Over, green, result.periodvec, result.phasevec);
    } else {
        g.ylabeltext = "R";
        addpolyline(g, Layer::Over, blue, result.periodvec, result.Rvec);
        if (sigCheck->isChecked()) addpolyline(g, Layer::Over, red, result.periodvec, result.sigvec);
    }
    scaleSpectrum(g);
    graph->draw();
}

} // namespace timeseries
