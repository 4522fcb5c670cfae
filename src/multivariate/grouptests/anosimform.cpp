/*
 * Runs the one-way ANOSIM and spreads its result over three pages: a summary, a table of pairwise
 * tests and box plots of the ranked distances. compute hands the test to runTest with a second
 * function that shows the result. That function stores the ranks before it calls columnsplot, so a
 * change of the plot options can draw again without a new test.
 */
#include "multivariate/grouptests/anosimform.h"

#include "graphics/charts/boxplot.h"
#include "graphics/viewport.h"

namespace multivariate {

TanosimForm::TanosimForm() : PermutationWindow("One-way ANOSIM") {
    addPage("Summary");
    addSummary();

    addPage("Pairwise");
    pairGrid = addPairwiseTable(*this, multivariatePairwiseItems("R values"));
    option(NEdit).onlyFor({summary, pairGrid});

    addPage("Box plot");
    graph = addGraph();
    graph->graph().xlabels = true;
    graph->graph().ylabeltext = "Ranked distance";
    const Effect redraw = redraws(&TanosimForm::columnsplot);
    outlierCheck = check("Outliers", redraw);
    quartileMethod =
        radios<int>("Quartile method", {{"Rounding", 0}, {"Interpolation", 1}}, redraw).initially(1);
}

void TanosimForm::compute() {
    runTest(
        ResultText(150, 4) << "<b>ANOSIM</b><br><br>",
        [](const num::TarrayDD &data, const FactorPair &factors, const PermutationOptions &options,
           num::Task &task) { return oneWayAnosim(data, factors[0], options, task); },
        [this](OneWayAnosim result, ResultText &text) {
            // The text and the pairwise table take their parts first; pairs and ranks are moved
            // out of the result, so nothing may read them from it afterwards.
            text.line("<b>Mean rank within:</b>", result.means.rwmean)
                .line("<b>Mean rank between:</b>", result.means.rbmean)
                .line("<b><i>R</i>:</b>", result.test.statistic)
                .line("<b><i>p</i> (same):</b>", result.test.p);
            pairGrid->setTests(data().group1names, std::move(result.pairs));
            ranks = std::move(result.ranks);
            columnsplot();
        });
}

void TanosimForm::columnsplot() {
    grcontext &g = graph->begin();
    g.M = static_cast<int>(ranks.size());
    for (int box = 0; box < g.M; ++box) {
        // Element 0 of ranks has the distances between groups and element i those within group i,
        // so the box number doubles as the group number.
        g.xlabelstringlist.append(box == 0 ? "Between" : "Group " + QString::number(box));
        addboxplot(
            g, ranks[box],
            {.method = quartileMethod->value(), .x = box + 1.0, .outliers = outlierCheck->isChecked()});
    }
    autoscale(g);
    // Three groups make four boxes, at 1 to 4 on an axis from 0 to 5. This comes after autoscale,
    // which would otherwise have the last word on x.
    setlinearx(g, 0, g.M + 1);
    graph->draw();
}

} // namespace multivariate
