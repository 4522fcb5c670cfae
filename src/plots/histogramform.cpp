#include "plots/histogramform.h"

#include "dialogs/dialogs.h"

namespace plots {

ThistogramForm::ThistogramForm() : PlotWindow("Histogram") {
    graph = addGraph();
    flipCheck = check("Flip axes", rebuild);
    normalCheck = check("Fit normal", rebuild);
    kernelCheck = check("Kernel density", rebuild);
    bins = std::make_unique<BinControls>(*this, rebuild);
}

std::optional<Samples> ThistogramForm::read() {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    for (const Tcolumn &column : columns->columnlist)
        if (column.nall < 2) return refuseAndClose("Need more than one value for histogram");
    return samplesof(*columns);
}

void ThistogramForm::startgraph(grcontext &) {
    num::TarrayD all;
    for (const Sample &sample : data())
        for (const double value : sample.values) all.push_back(value);
    bins->fit(all);
}

void ThistogramForm::columnsplot(grcontext &g) {
    g.xlabeltext.clear();
    g.ylabeltext = "Frequency";
    g.flipaxes = flipCheck->isChecked();
    if (bins->start() == bins->end()) return dialogs().error("No spread in data");
    int colindex = 0;
    for (const Sample &sample : data())
        bins->addhistogram(
            g, sample.values,
            {.colindex = colindex++, .normal = normalCheck->isChecked(), .kernel = kernelCheck->isChecked()});
    autoscale(g);
}

} // namespace plots
