/*
 * Runs the multitaper analysis and draws either spectra or its diagnostics, which have different
 * scales. Ticking a box of one group clears the other group and redraws from the stored result,
 * while a new number of tapers starts the calculation again. The table shows all the curves,
 * whatever is ticked.
 */
#include "timeseries/spectral/multitaperform.h"

namespace timeseries {

TmultitaperForm::TmultitaperForm() : Analysis("Multitaper spectral analysis") {
    graph = addPlotTab(*this, "Frequency", "Power");
    // The choices have to stay within 3 to 5, as multitaperAnalysis() finds its critical F values
    // in a table with rows for just these.
    taperRadios = radios<int>("Number of tapers", {{"3", 3}, {"4", 4}, {"5", 5}}, recomputes()).initially(5);
    const Effect spectrum = redraws(&TmultitaperForm::showSpectra),
                 diagnostic = redraws(&TmultitaperForm::showDiagnostics);
    multitaperCheck = check("Multitaper spectrum", spectrum).checked();
    simpleCheck = check("Simple periodogram", spectrum);
    smoothCheck = check("Smooth periodogram", spectrum);
    FvaluesCheck = check("F values", diagnostic);
    dofCheck = check("Degrees of freedom", diagnostic);
    grid = addNumbersTab(*this);
}

void TmultitaperForm::compute() {
    const int tapers = taperRadios->value();
    run([tapers](const DataRows &column,
                 num::Task &task) { return multitaperAnalysis(column.x(), tapers, task); },
        [this](MultitaperAnalysis computed) {
            // Stored before drawing, because columnsplot() reads the member and is called again
            // for later ticks.
            result = std::move(computed);
            columnsplot();
            showColumns(grid, {{"Frequency", result.freqvec},
                               {"Multitaper", result.spec},
                               {"F values", result.Fvalues},
                               {"DOF", result.dof},
                               {"Periodogram", result.naive_spec2},
                               {"Smoothed", result.smoothspec}});
        });
}

void TmultitaperForm::showSpectra() {
    // The other group is cleared before columnsplot(), which draws whatever is ticked at that
    // moment.
    for (QCheckBox *box : {FvaluesCheck, dofCheck}) box->setChecked(false);
    columnsplot();
}

void TmultitaperForm::showDiagnostics() {
    for (QCheckBox *box : {multitaperCheck, simpleCheck, smoothCheck}) box->setChecked(false);
    columnsplot();
}

void TmultitaperForm::columnsplot() {
    constexpr Argb maroon = 0xFF800000;
    grcontext &g = graph->begin();
    const auto addIfTicked = [&](const QCheckBox *box, num::Values curve, Argb color) {
        // The curves share one frequency vector, so each must have a value for every entry of it.
        if (box->isChecked()) addpolyline(g, Layer::Over, color, result.freqvec, curve);
    };
    addIfTicked(multitaperCheck, result.spec, blue);
    addIfTicked(simpleCheck, result.naive_spec2, green);
    addIfTicked(smoothCheck, result.smoothspec, black);
    // Has to stand between the two groups of curves: an object in the graph at this point can only
    // be a spectrum. After the F values it would be true for them too.
    const bool spectra = !g.grobjects.empty(), F = FvaluesCheck->isChecked(), dof = dofCheck->isChecked();
    addIfTicked(FvaluesCheck, result.Fvalues, maroon);
    addIfTicked(dofCheck, result.dof, grey);
    if (F)
        for (const double level : {result.p95level, result.p99level})
            addline(g, Layer::Data, red, 0, level, 0.5, level, TStrokeDash::Dash);
    // Without spectra, equal flags stand for F and DOF together; otherwise the one that is ticked
    // gives the name.
    g.ylabeltext = spectra ? "Power" : F == dof ? "F and DOF" : F ? "F" : "Degrees of freedom";
    scaleSpectrum(g);
    graph->draw();
}

} // namespace timeseries
