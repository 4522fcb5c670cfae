#include "graphics/charts/curvenames.h"

#include "graphics/render/drawgraph.h"
#include "graphics/viewport.h"

#include <QFontMetricsF>

#include <algorithm>

namespace {

struct Name {
    grobject *item;
    QPointF end;  // of its curve, in the units of the axes
    double width; // in pixels, with some room
    double left = 0, top = 0;
};

void widenfor(grcontext &g, const std::vector<Name> &names) {
    for (const Name &name : names) {
        const double share = std::max(0.5, 1 - name.width / g.width); // that is left for the curve
        g.xscaleend = std::max(g.xscaleend, g.xscalestart + (name.end.x() - g.xscalestart) / share);
    }
    setscale(g);
}

// Stacks the names from the top down, each at its curve's end or below those in its way. False when the plot
// is too low.
bool stack(const grcontext &g, std::vector<Name> &names, double line) {
    std::ranges::stable_sort(names, std::greater(), [](const Name &name) { return name.end.y(); });
    for (auto name = names.begin(); name != names.end(); ++name) {
        const QPointF at = toscreen(g, name->end);
        name->left = at.x();
        name->top = at.y();
        for (auto above = names.begin(); above != name; ++above)
            if (name->left < above->left + above->width && above->left < name->left + name->width)
                name->top = std::max(name->top, above->top + line);
        if (name->top > std::max(at.y(), g.margins.top() + g.height - line)) return false;
    }
    return true;
}

void moveToPlace(const grcontext &g, const Name &name) {
    const double height = g.yscaleend - (name.top - g.margins.top()) / g.scaley;
    grdetail detail = name.item->detail();
    name.item->y1 = name.item->y2 = detail.y1r = dataPoint(g, 0, height).y();
    name.item->setDetail(std::move(detail));
}

} // namespace

void spreadcurvenames(grcontext &g) {
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    std::vector<Name> names;
    for (grobject &item : g.grobjects)
        if (item.otyp == otype::Txt)
            names.push_back(
                {&item, axisPoint(g, item.x2, item.y2), font.horizontalAdvance(item.detail().text) + 10});

    const double end = g.xscaleend;
    widenfor(g, names);
    g.legend = !stack(g, names, font.height() + 1);
    if (!g.legend) {
        for (const Name &name : names) moveToPlace(g, name);
        return;
    }
    g.xscaleend = end;
    setscale(g);
    for (grobject &item : g.grobjects) {
        if (item.otyp != otype::Txt) continue;
        item.visible = false;
        addlegend(g, item.Color, item.detail().text);
    }
}
