#include "spatial/patterns/patternlengthsform.h"

#include "graphics/charts/charts.h"
#include "graphics/viewport.h"

#include <QLabel>

namespace spatial {

PatternLengthsWindow::PatternLengthsWindow(const QString &caption, PatternLengths lengths,
                                           const QString &function, int firstBins)
    : Analysis(caption), lengths(lengths), function(function), firstBins(firstBins), bins(firstBins) {
    const Effect redraw = redraws(&PatternLengthsWindow::columnsplot);
    addPage("Plot");
    graph = addGraph();
    graph->graph().xlabeltext = "Distance";
    graph->graph().ylabeltext = "f(d)";
    binsEdit = count("Bins:", bins).range(1, mostSpatialBins);
    confCheck = check("95% confidence", redraw).checked();
    meanCheck = check("Expected mean", redraw);
    residCheck = check("Residual", redraw);
    distLabel = value("Mean dist:");
    expLabel = value("Exp. dist:");
    pLabel = value("p(random):");
    for (QLabel *label : {distLabel, expLabel, pLabel}) label->setText("-");
    button("Compute", recomputes());
    addPage("Numbers");
    numbers = addGrid();
    numbers->hideHeaderColumn();
}

void PatternLengthsWindow::takeNewData() {
    binsEdit->setValue(firstBins);
    compute();
}

void PatternLengthsWindow::compute() {
    bins = binsEdit->typed().value_or(bins);
    binsEdit->setValue(bins);
    run(
        [lengths = lengths, bins = bins](const DataRows &rows, num::Task &task) {
            return lengthDistribution(patternOf(rows), lengths, bins, task.random(), task);
        },
        [this](LengthDistribution &&result) {
            distribution = std::move(result);
            distLabel->setText(resultNumber(distribution.sbar, 4));
            expLabel->setText(resultNumber(distribution.csr_sbar, 4));
            pLabel->setText(resultNumber(distribution.p, 4));
            columnsplot();
            filltable();
        });
}

void PatternLengthsWindow::columnsplot() {
    grcontext &g = graph->begin();
    const PatternEnvelope &envelope = distribution.envelope;
    const auto addcurve = [&](num::TarrayD counts, Argb color) {
        if (residCheck->isChecked())
            for (int k = 1; k <= counts.size(); ++k) counts[k] -= envelope.mean[k];
        addpolyline(g, Layer::Data, color, distribution.dist, counts);
    };
    addcurve(distribution.counts, black);
    if (confCheck->isChecked()) {
        addcurve(envelope.lower, red);
        addcurve(envelope.upper, red);
    }
    if (meanCheck->isChecked()) addcurve(envelope.mean, blue);
    autoscale(g, Rounded::Y);
    setlinearx(g, 0);
    graph->draw();
}

void PatternLengthsWindow::filltable() {
    const auto &[lower, upper, mean] = distribution.envelope;
    numbers->setSize(distribution.dist.size() + 1, 5);
    numbers->setRow(0, {"d", function, function + " 2.5%", function + " 97.5%", function + " mean"});
    for (int k = 1; k <= distribution.dist.size(); ++k)
        numbers->setRow(k, {distribution.dist[k], distribution.counts[k], lower[k], upper[k], mean[k]});
}

} // namespace spatial
