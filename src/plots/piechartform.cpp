/*
 * Draws one column as a pie that runs clockwise from the top, with an optional hole, slices moved
 * outwards and names around it. startgraph refills the list of slices to explode. columnsplot adds
 * the sectors, notes the font and then fits the names and margins to each other.
 */
#include "plots/piechartform.h"

#include "document/wording.h"
#include "graphics/charts/ringnames.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/margins.h"
#include "numerics/statistics/descriptive.h"
#include "plots/chartcolors.h"
#include "windows/unfitselection.h"

#include <QtMath>

#include <algorithm>
#include <cmath>

namespace plots {

static constexpr double radius = 100, reach = 180; // of the pie and of the viewport

TpiechartForm::TpiechartForm() : PlotWindow("Pie chart") {
    graph = addGraph();
    graph->setSquare(true);
    graph->graph().axes = graph->graph().frame = false;
    keepsSettings = true;
    rowlabelsCheck = check("Row labels", rebuild).checked();
    doughCheck = check("Doughnut", rebuild);
    explodeCheck = check("Explode all", rebuild);
    explodeCombo = choice<int>("Explode one", {}, rebuild);
    // Names are laid out for one font, so a drawing in another needs a rebuild. columnsplot stores
    // the new font in namesFont, so the next drawing finds no difference and the rebuilding stops.
    connect(graph, &GraphView::drawn, this, [this] {
        const grcontext &g = graph->graph();
        if (!g.grobjects.empty() && namesFont != std::pair(g.font, g.fontsize)) rebuild.action();
    });
}

std::optional<Tcolumns> TpiechartForm::read() {
    auto columns = getnumbers();
    if (!columns) return std::nullopt;
    if (columns->numcolumns != 1) return refuse(unfitColumns("One column not selected"));
    const num::TarrayD &values = columns->columnlist.first().vec;
    // columnsplot divides by the total and relies on it not being zero.
    if (*std::min_element(values.begin(), values.end()) < 0 || num::total(values) == 0)
        return refuse("Slices need positive values");
    notice(countedAsZero(unknownsOf(*columns)));
    alignrows(*columns, 1);
    return columns;
}

void TpiechartForm::startgraph(grcontext &) {
    Items<int> slices = numberedItems(data().rownames);
    // Slices are counted from 1 in columnsplot, so the value 0 explodes none.
    slices.insert(slices.begin(), {"None", 0});
    explodeCombo->setItems(slices);
}

void TpiechartForm::columnsplot(grcontext &g) {
    const Tcolumn &column = data().columnlist.first();
    g.title = column.name;
    g.xscalestart = g.yscalestart = -reach;
    g.xscaleend = g.yscaleend = reach;
    setscale(g);

    const double total = num::total(column.vec);
    std::vector<RingName> names;
    double angle = 90; // clockwise from the top
    for (int i = 1; i <= column.vec.size(); ++i) {
        // A skipped row still uses up its number, so the other slices keep the colours and names
        // of their rows.
        if (num::isMissing(column.vec[i]) || column.vec[i] == 0) continue;
        // Values 1 and 3 give extents of 90 and 270 degrees: the first slice runs from 90 down to
        // 0 with its middle at 45, and the second goes on from 0.
        const double extent = 360 * column.vec[i] / total;
        const double middle = qDegreesToRadians(angle - extent / 2);
        const double dx = std::cos(middle), dy = std::sin(middle);
        const double shift = explodeCheck->isChecked() || explodeCombo->value() == i ? 15 : 0;
        addsector(g, chartcolor(i - 1), angle - extent, angle, radius, shift * dx, shift * dy);
        names.push_back({data().rownames[i - 1], extent, {dx, dy}, radius + shift});
        angle -= extent;
    }
    // The hole is a white disc over the sectors and has to be added after them.
    if (doughCheck->isChecked()) addbubble(g, black, 0, 0, 50, {.fillColor = white});
    // Must be set before the return below, or without row labels every drawing would ask for
    // another rebuild.
    namesFont = {g.font, g.fontsize};
    if (!rowlabelsCheck->isChecked()) return;

    // The names' width makes the pie smaller, and its size their lines larger.
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    const std::size_t slices = g.grobjects.size();
    double line = 15;
    for (int pass = 1; pass <= 5; ++pass) {
        // Each pass removes the names of the one before and keeps the pie. If names placed with
        // lines of 15 turn out to need 18, the next pass uses 18; it ends when the line suffices,
        // or after five passes.
        g.grobjects.resize(slices);
        addringnames(g, names, radius, line);
        fitmargins(g, font);
        const double needed = 0.9 * font.height() / g.scaley;
        if (line >= needed) return;
        line = needed;
    }
}

} // namespace plots
