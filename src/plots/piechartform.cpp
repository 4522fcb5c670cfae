#include "plots/piechartform.h"

#include "document/wording.h"
#include "graphics/charts/sidetext.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/margins.h"
#include "numerics/statistics/descriptive.h"
#include "plots/chartcolors.h"

#include <QtMath>

#include <algorithm>
#include <cmath>

namespace plots {

namespace {

constexpr double radius = 100, reach = 180; // of the pie and of the viewport

struct SliceName {
    QString text;
    double extent;
    QPointF direction;
    double rim; // from the pie's middle
    double y = 0;
};

// The names of one half. They move apart towards the top and the bottom; where even so there is no room, the
// smallest slices go without.
void addnames(grcontext &g, std::vector<SliceName> names, Side side, double line) {
    constexpr double top = reach - 1;
    const auto most = static_cast<std::size_t>(2 * top / line);
    std::ranges::stable_sort(names, std::greater(), &SliceName::extent);
    if (names.size() > most) names.resize(most);
    for (SliceName &name : names) name.y = (name.rim + 20) * name.direction.y();
    std::ranges::stable_sort(names, {}, &SliceName::y);

    for (std::size_t k = 1; k < names.size(); ++k)
        if (names[k].y > 0) names[k].y = std::max(names[k].y, names[k - 1].y + line);
    double limit = top + line;
    for (auto name = names.rbegin(); name != names.rend(); ++name)
        limit = name->y = std::min(name->y, limit - line);
    limit = -top - line;
    for (SliceName &name : names) {
        limit = name.y = std::max(name.y, limit + line);
        const double outer = name.rim + 20;
        const double clear = std::sqrt(std::max(0.0, outer * outer - name.y * name.y));
        const double x =
            std::max(clear, outer * std::abs(name.direction.x())) * (side == Side::Left ? -1 : 1);
        const QPointF start = (name.rim + 5) * name.direction;
        addline(g, Layer::Ground, black, start.x(), start.y(), x, name.y);
        addsidetext(g, Layer::Data, black, {x, name.y}, side, name.text);
    }
}

} // namespace

TpiechartForm::TpiechartForm() : PlotWindow("Pie chart") {
    graph = addGraph();
    graph->setSquare(true);
    rowlabelsCheck = check("Row labels", rebuild).checked();
    doughCheck = check("Doughnut", rebuild);
    explodeCheck = check("Explode all", rebuild);
    explodeCombo = choice<int>("Explode one", {}, rebuild);
    connect(graph, &GraphView::drawn, this, [this] {
        const grcontext &g = graph->graph();
        if (!g.grobjects.empty() && namesFont != std::pair(g.font, g.fontsize)) rebuild.action();
    });
}

std::optional<Tcolumns> TpiechartForm::read() {
    auto columns = getnumbers();
    if (!columns) return std::nullopt;
    if (columns->numcolumns != 1) return refuse("One column not selected");
    const num::TarrayD &values = columns->columnlist.first().vec;
    if (*std::min_element(values.begin(), values.end()) < 0 || num::total(values) == 0)
        return refuse("Slices need positive values");
    notice(countedAsZero(unknownsOf(*columns)));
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
    g.xscalestart = g.yscalestart = -reach;
    g.xscaleend = g.yscaleend = reach;
    setscale(g);

    const double total = num::total(column.vec);
    std::vector<SliceName> left, right;
    double angle = 90; // clockwise from the top
    for (int i = 1; i <= column.vec.size(); ++i) {
        if (num::isMissing(column.vec[i])) continue;
        const double extent = 360 * column.vec[i] / total;
        const double middle = qDegreesToRadians(angle - extent / 2);
        const double dx = std::cos(middle), dy = std::sin(middle);
        const double shift = explodeCheck->isChecked() || explodeCombo->value() == i ? 15 : 0;
        addsector(g, chartcolor(i - 1), angle - extent, angle, radius, shift * dx, shift * dy);
        (dx <= 0 ? left : right).push_back({data().rownames[i - 1], extent, {dx, dy}, radius + shift});
        angle -= extent;
    }
    if (doughCheck->isChecked()) addbubble(g, black, 0, 0, 50, {.fillColor = white});
    namesFont = {g.font, g.fontsize};
    if (!rowlabelsCheck->isChecked()) return;

    // The names' width makes the pie smaller, and its size their lines larger.
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    const std::size_t slices = g.grobjects.size();
    double line = 15;
    for (int pass = 1; pass <= 5; ++pass) {
        g.grobjects.resize(slices);
        addnames(g, right, Side::Right, line);
        addnames(g, left, Side::Left, line);
        fitmargins(g, font);
        const double needed = 0.9 * font.height() / g.scaley;
        if (line >= needed) return;
        line = needed;
    }
}

} // namespace plots
