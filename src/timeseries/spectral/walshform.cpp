/*
 * Runs the Walsh transform on one evenly spaced column and shows its highest peak, its spectrum
 * and the numbers. read() checks the column and compute() passes it on; there are no settings, so
 * the result depends on the data alone.
 */
#include "timeseries/spectral/walshform.h"

#include "timeseries/spectral/walsh.h"

namespace timeseries {

TwalshForm::TwalshForm() : Analysis("Walsh-Hadamard transform") {
    graph = addPlotTab(*this, "Sequency", "Power");
    fLabel = addResultLabel(*this, "Peak sequency:");
    powLabel = addResultLabel(*this, "Peak power:");
    grid = addNumbersTab(*this);
}

std::optional<DataRows> TwalshForm::read() {
    auto column = getevenseries("One column must be selected", {4, "At least four values must be given"});
    // Other values bring a notice but are still analysed. The transform cuts 2x - 1 to a whole
    // number, so 0.3 counts as 0 and 3 as 5.
    if (column && std::ranges::any_of(column->x(), [](double x) { return x != 0 && x != 1; }))
        notice("Values other than 0 and 1 can make false peaks");
    return column;
}

void TwalshForm::compute() {
    run([](const DataRows &column, num::Task &) { return walshSpectrum(column.x()); },
        [this](const WalshSpectrum &result) {
            // peak is an index into both arrays, not a sequency, and leaves out sequency 0, which
            // reflects the mean of the series.
            showResult(fLabel, result.sequency[result.peak]);
            showResult(powLabel, result.power[result.peak]);
            grcontext &g = graph->begin();
            addpolyline(g, Layer::Over, blue, result.sequency, result.power);
            autoscale(g, Rounded::Y);
            graph->draw();
            showColumns(grid, {{"Sequency", result.sequency}, {"Power", result.power}});
        });
}

} // namespace timeseries
