/*
 * Draws one histogram for each sample, all over the same bins, with optional normal and kernel
 * curves. startgraph fits the bins to the values of all samples together, so columnsplot relies on
 * it having run. columnsplot adds the bars sample by sample, drops those that are covered and then
 * scales.
 */
#include "plots/histogramform.h"

#include "dialogs/dialogs.h"

#include <algorithm>
#include <map>
#include <queue>

namespace plots {

// Nobody sees what lies under ten half-opaque bars, and with thousands of columns it would take most of the
// time.
static void removehidden(grcontext &g) {
    constexpr std::size_t most = 10;
    using Tallest = std::priority_queue<double, std::vector<double>, std::greater<>>;
    std::map<double, Tallest> later; // the bars that are drawn later, by the place of their bin
    std::vector<grobject> seen;
    // Going backwards meets the bars on top first.
    for (auto item = g.grobjects.rbegin(); item != g.grobjects.rend(); ++item) {
        if (item->otyp == otype::Rec) {
            Tallest &above = later[g.flipaxes ? item->y1 : item->x1];
            const double height = g.flipaxes ? item->x2 : item->y2;
            // The heap holds the ten tallest later bars of this bin, the lowest of them on top. If
            // they are 5 to 14 high, a bar of 5 is dropped, while one of 6 is kept and pushes out
            // the 5.
            if (above.size() == most && height <= above.top()) continue;
            above.push(height);
            if (above.size() > most) above.pop();
        }
        seen.push_back(std::move(*item));
    }
    // The objects were gathered from last to first, so this restores the drawing order.
    std::ranges::reverse(seen);
    g.grobjects = std::move(seen);
}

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
    Samples samples = samplesof(*columns);
    warnOfUnusedGroups(samples);
    return samples;
}

void ThistogramForm::startgraph(grcontext &) {
    num::TarrayD all;
    for (const Sample &sample : data())
        for (const double value : sample.values) all.push_back(value);
    bins->fit(all);
}

void ThistogramForm::columnsplot(grcontext &g) {
    g.legend = data().size() > 1;
    g.xlabeltext = g.legend ? QString() : data().front().name;
    g.ylabeltext = "Frequency";
    g.flipaxes = flipCheck->isChecked();
    // Bins that start and end at the same value have no width, so no bars are added.
    if (bins->start() == bins->end()) return dialogs().error("No spread in data");
    int colindex = 0;
    for (const Sample &sample : data()) {
        addlegend(g, histogramcolor(colindex), sample.name);
        // The index goes up only here, after the legend has used it, so a sample's bars and its
        // legend entry get the same one.
        bins->addhistogram(
            g, sample.values,
            {.colindex = colindex++, .normal = normalCheck->isChecked(), .kernel = kernelCheck->isChecked()});
    }
    removehidden(g);
    autoscale(g);
}

} // namespace plots
