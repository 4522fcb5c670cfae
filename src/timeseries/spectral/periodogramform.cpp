/*
 * Shows the Lomb periodogram as key numbers, a graph and a table. The calculation hands its result
 * to one function, which fills all three in turn, and nothing is kept for later drawing. Graph and
 * table both rely on the frequencies ending at twice the average Nyquist frequency, so that half
 * of them reach it.
 */
#include "timeseries/spectral/periodogramform.h"

namespace timeseries {

TspectralForm::TspectralForm() : Analysis("Lomb periodogram") {
    graph = addPlotTab(*this, "Frequency", "Power", "Plot", Detach::Yes);
    fLabel = addResultLabel(*this, "Peak freq:");
    powLabel = addResultLabel(*this, "Peak power:");
    pLabel = addResultLabel(*this, "p(random):");
    Label001 = addResultLabel(*this, "p<0.01 level:");
    Label005 = addResultLabel(*this, "p<0.05 level:");
    grid = addNumbersTab(*this);
}

void TspectralForm::compute() {
    run(lombPeriodogram, [this](const LombPeriodogram &result) {
        showResult(fLabel, result.px2[result.jmax]);
        showResult(powLabel, result.py2[result.jmax]);
        showResult(pLabel, result.prob);
        showResult(Label001, result.sig001);
        showResult(Label005, result.sig005);
        columnsplot(result);
        fillgrid(result);
    });
}

void TspectralForm::columnsplot(const LombPeriodogram &result) {
    grcontext &g = graph->begin();
    const int half = result.px2.size() / 2;
    // For 100 values there are 800 frequencies in steps of 1/8 of the inverse span. Number 400 is
    // thus 50 / span, the average Nyquist frequency.
    const double nyquist = result.px2[half];
    // Above that an evenly spaced series only mirrors itself. For another the user may widen the axis.
    const int shown = isEvenlySpaced(data().t) ? half : result.px2.size();
    // What rounding leaves of a power of 0 would stretch a logarithmic axis over thirty decades.
    std::vector power(result.py2.begin(), result.py2.begin() + shown);
    std::ranges::replace_if(
        power, [](double value) { return value < 1e-20; }, 0);
    addpolyline(g, Layer::Over, blue, {result.px2.begin(), result.px2.begin() + shown}, std::move(power));
    for (const double level : {result.sig001, result.sig005})
        addline(g, Layer::Data, red, 0, level, nyquist, level, TStrokeDash::Dash);
    scaleSpectrum(g);
    // Comes after scaleSpectrum(), which sets limits of its own, and takes effect with setscale().
    // A logarithmic axis has its limits as logarithms.
    g.xscaleend = g.logx ? safelog10(nyquist) : nyquist;
    setscale(g);
    graph->draw();
}

void TspectralForm::fillgrid(const LombPeriodogram &result) {
    // One row more than half, so the table ends a step above the Nyquist frequency: 401 rows for
    // 100 values.
    const int rows = result.py2.size() / 2 + 1;
    showColumns(grid, {{"Frequency", num::TarrayD(result.px2.head(rows))},
                       {"Power", num::TarrayD(result.py2.head(rows))}});
}

} // namespace timeseries
