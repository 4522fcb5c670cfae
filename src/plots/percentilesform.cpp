/*
 * Finds the 1st to 100th percentile of each sample and shows them as a curve and as two grid
 * columns. columnsplot sorts a copy of the sample, then fills the grid and the curve's points in
 * one loop. The method chosen decides both the percentile function and the digits shown.
 */
#include "plots/percentilesform.h"

#include "graphics/charts/charts.h"
#include "graphics/colormaps.h"
#include "graphics/viewport.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

namespace plots {

TpercentilesForm::TpercentilesForm() : PlotWindow("Percentile plot") {
    addPage("Graph");
    graph = addGraph();
    group("Method", [this] {
        roundingRadio = radio("Rounding", rebuild);
        interpolRadio = radio("Interpolation", rebuild);
    });
    flipCheck = check("Flip axes", rebuild);
    addPage("Numbers");
    numbers = addGrid();
    numbers->hideHeaders();
}

std::optional<Samples> TpercentilesForm::read() {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    if (columns->columnlist.first().n < 2) return refuseAndClose("More than one value must be given");
    Samples samples = samplesof(*columns);
    warnOfUnusedGroups(samples);
    return samples;
}

void TpercentilesForm::startgraph(grcontext &g) {
    g.xlabeltext = "Percentile";
    g.ylabeltext = "Value";
}

void TpercentilesForm::columnsplot(grcontext &g) {
    const auto percentile = interpolRadio->isChecked() ? num::percentile : num::nearestPercentile;
    const int columns = static_cast<int>(data().size());
    g.flipaxes = flipCheck->isChecked();
    g.legend = columns > 1;
    numbers->setSize(100, 2 * columns);

    // Both arrays serve every sample in turn, as the loop overwrites all 100 entries.
    num::TarrayD x(100), y(100);
    for (int c = 0; c < columns; ++c) {
        num::TarrayD sorted = data()[c].values;
        num::heapsort(sorted);
        for (int i = 1; i <= 100; ++i) {
            x[i] = i;
            y[i] = percentile(sorted, i / 100.0);
            // Each sample has its own pair of grid columns: the 25th percentile of the second
            // sample goes to row 24, columns 2 and 3.
            numbers->setCell(i - 1, 2 * c, QString::number(i));
            numbers->setCell(i - 1, 2 * c + 1, y[i], interpolRadio->isChecked() ? seriesDigits : allDigits);
        }
        const Argb color = defaultcolor(c);
        addlegend(g, color, data()[c].name);
        addpolyline(g, Layer::Data, color, x, y);
    }
    autoscale(g);
    // Follows autoscale to replace its x range, so the axis starts at 0 although the first point
    // is at 1.
    setlinearx(g, 0, 100);
}

} // namespace plots
