#include "univariate/anova/residualtab.h"

#include "dialogs/dialogs.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/probabilityplot.h"
#include "numerics/sorting.h"
#include "numerics/statistics/normality.h"

namespace univariate {

ResidualTab::ResidualTab(AnalysisWindow &window) {
    const Effect redraw = window.redraws([this] { columnsplot(); });
    const Condition histogram = [this] { return plot->value() == Plot::histogram && !values.empty(); };
    window.addPage("Residuals");
    graph = window.addGraph();
    plot = window.choice<Plot>("Plot type",
                               {{"Normal probability", Plot::probability},
                                {"Residuals vs means", Plot::againstMeans},
                                {"Histogram", Plot::histogram}},
                               redraw);
    flipCheck = window.check("Flip axes", redraw);
    bins = std::make_unique<BinControls>(window, redraw, histogram);
    normalCheck = window.check("Fit normal", redraw).enabledWhen(histogram);
    kernelCheck = window.check("Kernel density", redraw).enabledWhen(histogram);
    WLabel = window.value("Shapiro-Wilk W:");
    pLabel = window.value("p(normal)");
}

void ResidualTab::show(num::TarrayD residuals, num::TarrayD groupMeans) {
    sorted = values = std::move(residuals);
    means = std::move(groupMeans);
    num::heapsort(sorted);
    const auto [w, p] = values.empty() ? num::ShapiroWilk{NAN, NAN} : num::swilk(sorted);
    WLabel->setText(resultNumber(w, 4, "N/A"));
    pLabel->setText(resultNumber(p, 4, "N/A"));
    if (values.empty())
        bins->clear();
    else
        bins->fit(values, 4);
    graph->newgraph();
    columnsplot();
}

void ResidualTab::columnsplot() {
    if (values.empty()) return graph->clear();
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.ylabeltext = "Residual";
    if (plot->value() == Plot::probability) {
        g.xlabeltext = "Normal order statistic medians";
        const num::TarrayD medians = normalOrderMedians(sorted.size());
        addprobabilityline(g, Layer::Data, red, medians, sorted);
        addxypoints(g, black, medians, sorted);
    } else if (plot->value() == Plot::againstMeans) {
        g.xlabeltext = "Group means";
        addxypoints(g, black, means, values);
    } else {
        g.xlabeltext = std::exchange(g.ylabeltext, "Frequency");
        if (bins->start() == bins->end()) dialogs().error("No spread in data");
        bins->addhistogram(g, values,
                           {.normal = normalCheck->isChecked(), .kernel = kernelCheck->isChecked()});
    }
    autoscale(g);
    graph->draw();
}

} // namespace univariate
