/*
 * Plots the cell means of a two-factor design, with the levels of one factor along the axis and a
 * coloured series for each level of the other. show() stores the names and cells and sets up a new
 * graph; columnsplot() redraws from them whenever an option changes.
 */
#include "univariate/anova/meanstab.h"

#include "graphics/colormaps.h"
#include "graphics/viewport.h"

namespace univariate {

TwoFactorData twoFactorData(const Tmyarray &arr) {
    return {arr.arr.column(1), arr.group1nums, arr.group2nums};
}

MeansTab::MeansTab(AnalysisWindow &window) {
    const Effect redraw = window.redraws([this] { columnsplot(); });
    window.addPage("Graph of means");
    graph = window.addGraph();
    alongA = window.radios<bool>("Factor order", {{"Factor A", true}, {"Factor B", false}}, redraw);
    flipCheck = window.check("Flip axes", redraw);
}

void MeansTab::show(const Tmyarray &arr) {
    namesOfA = arr.group1names;
    namesOfB = arr.group2names;
    cells = designCells(twoFactorData(arr));
    grcontext &g = graph->newgraph();
    g.xlabels = g.legend = true;
    g.ylabeltext = arr.colnames[0];
    columnsplot();
}

void MeansTab::columnsplot() {
    grcontext &g = graph->begin();
    const bool byA = alongA->value();
    g.flipaxes = flipCheck->isChecked();
    g.xlabelstringlist = byA ? namesOfA : namesOfB;
    g.M = static_cast<int>(g.xlabelstringlist.size());
    for (const QString &name : byA ? namesOfB : namesOfA)
        addlegend(g, defaultcolor(g.legendcolors.size()), name);

    const auto position = [byA](const DesignCell &cell) { return byA ? cell.a : cell.b; };
    num::Vector<const DesignCell *> lastOfSeries(g.legendcolors.size());
    for (const DesignCell &cell : cells) {
        const int series = byA ? cell.b : cell.a;
        const Argb color = defaultcolor(series - 1);
        // Each cell becomes the last of its series and is joined to the one before; the first
        // finds null and draws no line. The order of the cells thus decides which points are
        // joined.
        if (const DesignCell *last = std::exchange(lastOfSeries[series], &cell))
            addline(g, Layer::Data, color, position(*last), last->mean, position(cell), cell.mean);
        addpoint(g, Layer::Over, color, position(cell), cell.mean, symbolkind((series - 1) % 16));
    }
    autoscale(g);
    // Set after the automatic scaling, to leave half a step or more beside the outer levels: three
    // levels get an axis from 0 to 4.
    setlinearx(g, 0, g.M + 1);
    graph->draw();
}

} // namespace univariate
