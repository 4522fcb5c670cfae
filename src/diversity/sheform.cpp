#include "diversity/sheform.h"

#include "diversity/taxatable.h"
#include "graphics/charts/charts.h"
#include "numerics/statistics/descriptive.h"

namespace diversity {

TsheForm::TsheForm() : Analysis("SHE analysis") {
    addPage("Plot");
    graph = addGraph();
    graph->graph().legend = true;
    lognCheck = check("Log n", redraws(&TsheForm::columnsplot));
    flipCheck = check("Flip axes", redraws(&TsheForm::columnsplot));
    addPage("Numbers");
    grid = addGrid();
}

std::optional<Samples> TsheForm::read() {
    const auto array = gettaxatable({2, "At least two rows must be selected"},
                                    {2, "At least two columns must be selected"}, byPlace);
    if (!array) return std::nullopt;
    const Samples samples = abundancesOf(*array);
    if (!num::hasMissing(array->arr.column(1)) && num::total(truncated(samples[0].values)) == 0)
        return refuse("First column contains all zero counts");
    if (num::hasMissing(array->arr)) return refuse("Missing values not supported in SHE analysis");
    showRoles({{"samples", array->colnames}}, "taken in their order");
    return areCountable(samples) ? std::optional(samples) : std::nullopt;
}

void TsheForm::compute() {
    run([](const Samples &samples, num::Task &) { return sheSeries(samples); },
        [this](SheSeries &&result) {
            series = std::move(result);
            columnsplot();
            fillgrid();
        });
}

void TsheForm::columnsplot() {
    const bool logn = lognCheck->isChecked();
    grcontext &g = graph->begin();
    g.flipaxes = flipCheck->isChecked();
    g.xlabeltext = logn ? "ln N" : "N";
    g.ylabeltext = "Diversity";
    addlegend(g, black, "ln S");
    addlegend(g, blue, "ln E");
    addlegend(g, red, "H");
    const num::TarrayD &sizes = logn ? series.lnnvec : series.nvec;
    for (const auto &[values, color] :
         {std::pair{&series.lnsvec, black}, {&series.hvec, red}, {&series.lnevec, blue}}) {
        addpolyline(g, Layer::Over, color, sizes, *values);
        addxypoints(g, color, sizes, *values);
    }
    autoscale(g, Rounded::Y);
    graph->draw();
}

void TsheForm::fillgrid() {
    grid->setSize(1 + series.nvec.size(), 6);
    grid->setRow(0, {"Sample", "N", "ln N", "ln S", "H", "ln E"});
    for (int k = 1; k <= series.nvec.size(); ++k)
        grid->setRow(k, {k,
                         {series.nvec[k], allDigits},
                         series.lnnvec[k],
                         series.lnsvec[k],
                         series.hvec[k],
                         series.lnevec[k]});
}

} // namespace diversity
