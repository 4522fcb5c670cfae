#include "plots/piechartform.h"

#include "numerics/descriptive.h"
#include "plots/chartcolors.h"

#include <cmath>
#include <numbers>

TpiechartForm::TpiechartForm() : PlotWindow("Pie chart") {
    graph = addGraph();
    graph->setSquare(true);
    rowlabelsCheck = check("Row labels", rebuild).checked();
    doughCheck = check("Doughnut", rebuild);
    explodeCheck = check("Explode all", rebuild);
    explodeCombo = choice<int>("Explode one", {}, rebuild);
}

std::optional<Tcolumns> TpiechartForm::read() {
    auto columns = getnumbers();
    if (!columns) return std::nullopt;
    if (columns->numcolumns != 1) return refuse("One column not selected");
    const num::TarrayD &values = columns->columnlist.first().vec;
    if (*std::min_element(values.begin(), values.end()) < 0 || num::total(values) == 0)
        return refuse("Slices need positive values");
    alignrows(*columns, 1);
    return columns;
}

void TpiechartForm::startgraph(grcontext &g) {
    g.axes = g.frame = false;
    Items<int> slices = numberedItems(data().rownames);
    slices.insert(slices.begin(), {"None", 0});
    explodeCombo->setItems(slices);
}

void TpiechartForm::columnsplot(grcontext &g) {
    const Tcolumn &column = data().columnlist.first();
    g.title = column.name;
    g.xscalestart = g.yscalestart = -180;
    g.xscaleend = g.yscaleend = 180;
    setscale(g);

    const double total = num::total(column.vec);
    double angle = 90; // clockwise from the top
    for (int i = 1; i <= column.vec.size(); ++i) {
        if (num::isMissing(column.vec[i])) continue;
        const double extent = 360 * column.vec[i] / total;
        addslice(g, i, angle, extent);
        angle -= extent;
    }
    if (doughCheck->isChecked()) addbubble(g, black, white, 0, 0, 50, false, 0);
}

void TpiechartForm::addslice(grcontext &g, int i, double start, double extent) const {
    const double middle = (start - extent / 2) * std::numbers::pi / 180;
    const double dx = std::cos(middle), dy = std::sin(middle);
    const double shift = explodeCheck->isChecked() || explodeCombo->value() == i ? 15 : 0;
    addsector(g, 1, chartcolor(i - 1), start - extent, start, 100, shift * dx, shift * dy, TStrokeDash::Solid,
              false, false);
    if (!rowlabelsCheck->isChecked()) return;

    const double inner = shift + 105, outer = shift + 120;
    const QString &name = data().rownames[i - 1];
    if (dx <= 0)
        addtextright(g, 1, black, outer * dx, outer * dy, name + "  ");
    else
        addtext(g, 1, black, outer * dx, outer * dy, " " + name);
    addline(g, 1, black, inner * dx, inner * dy, outer * dx, outer * dy);
}
