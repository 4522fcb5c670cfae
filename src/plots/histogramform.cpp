#include "plots/histogramform.h"

#include "dialogs/dialogs.h"
#include "document/numbertext.h"
#include "graphics/charts/histogram.h"

ThistogramForm::ThistogramForm() : PlotWindow("Histogram") {
    graph = addGraph();
    flipCheck = check("Flip axes", rebuild);
    normalCheck = check("Fit normal", rebuild);
    kernelCheck = check("Kernel density", rebuild);
    binsSpin = spin("Bins:", 1, 1000, rebuild);
    startEdit = field("Start:", {}, redraws([this] { setedge(startbin, startEdit); }));
    endEdit = field("End:", {}, redraws([this] { setedge(endbin, endEdit); }));
}

void ThistogramForm::setedge(double &edge, const QLineEdit *edit) {
    const auto typed = readNumber(edit->text().trimmed());
    if (!typed) return;
    edge = *typed;
    rebuild.action();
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
    const auto [min, max] = std::minmax_element(all.begin(), all.end());
    startbin = *min;
    endbin = *max;
    binsSpin->setValue(histbins(all));
    startEdit->setText(generalNumber(startbin));
    endEdit->setText(generalNumber(endbin));
}

void ThistogramForm::columnsplot(grcontext &g) {
    g.xlabeltext.clear();
    g.ylabeltext = "Frequency";
    g.flipaxes = flipCheck->isChecked();
    if (startbin == endbin) return dialogs().error("No spread in data");
    int colindex = 0;
    for (const Sample &sample : data()) {
        double start = startbin, finish = endbin;
        addhistogram(g, sample.values, start, finish,
                     {.colindex = colindex++,
                      .bins = binsSpin->value(),
                      .normal = normalCheck->isChecked(),
                      .kernel = kernelCheck->isChecked(),
                      .flip = flipCheck->isChecked()});
    }
    autoscale(g, true, true);
}
