#include "graphics/render/logaxes.h"

#include <algorithm>
#include <cmath>

namespace {

struct Axis {
    bool log;
    double start; // of the viewport

    bool lacks(double value) const { return log && value <= 0; }

    // Moves what it lacks to its edge. False when nothing else lies beyond the edge.
    bool startAtEdge(std::vector<double> &values) const {
        const auto lacking = [this](double value) { return lacks(value); };
        if (std::ranges::none_of(values, lacking)) return true;
        const double edge = std::pow(10, start);
        std::ranges::replace_if(values, lacking, edge);
        return std::ranges::max(values) > edge;
    }
};

struct Axes {
    explicit Axes(const grcontext &g) : x{g.logx, g.xscalestart}, y{g.logy, g.yscalestart} {}
    bool lack(double px, double py) const { return x.lacks(px) || y.lacks(py); }

    Axis x, y;
};

void drawfromedge(const Drawing &drawing, const Axes &axes, grobject item) {
    std::vector x{item.x1, item.x2}, y{item.y1, item.y2};
    if (!axes.x.startAtEdge(x) || !axes.y.startAtEdge(y)) return;
    std::tie(item.x1, item.x2, item.y1, item.y2) = std::tie(x[0], x[1], y[0], y[1]);
    drawitem(drawing, item);
}

void drawareafromedge(const Drawing &drawing, const Axes &axes, grobject item) {
    grdetail area = item.detail();
    if (!axes.x.startAtEdge(area.pointlistx) || !axes.y.startAtEdge(area.pointlisty)) return;
    item.setDetail(std::move(area));
    drawitem(drawing, item);
}

void drawpieces(const Drawing &drawing, const Axes &axes, const grobject &curve) {
    const std::vector<double> &x = curve.detail().pointlistx, &y = curve.detail().pointlisty;
    const std::ptrdiff_t count = std::min(std::ssize(x), std::ssize(y));
    grobject piece = curve;
    for (std::ptrdiff_t first = 0, end = 0; first < count; first = ++end) {
        while (end < count && !axes.lack(x.begin()[end], y.begin()[end])) ++end;
        if (end == first) continue;
        piece.setDetail({.pointlistx = {x.begin() + first, x.begin() + end},
                         .pointlisty = {y.begin() + first, y.begin() + end}});
        drawitem(drawing, piece);
    }
}

} // namespace

void drawpositivepart(const Drawing &drawing, const grobject &item) {
    const Axes axes(drawing.g);
    switch (item.otyp) {
    case otype::Polyline:
        return drawpieces(drawing, axes, item);
    case otype::Polygon:
        return drawareafromedge(drawing, axes, item);
    case otype::Rec:
    case otype::Horibarline:
    case otype::Vertbarline:
        return drawfromedge(drawing, axes, item);
    case otype::Line:
        if (item.x1 == item.x2 || item.y1 == item.y2) return drawfromedge(drawing, axes, item);
        if (axes.lack(item.x1, item.y1) || axes.lack(item.x2, item.y2)) return;
        break;
    case otype::Matrix: // these are placed in the viewport's own units
    case otype::Sector:
    case otype::Arc:
    case otype::Colcircle:
    case otype::TxtRight:
    case otype::TxtCenter:
    case otype::TxtRot:
        break;
    default: // the second point of a text is what it labels
        if (axes.lack(item.x2, item.y2)) return;
    }
    drawitem(drawing, item);
}
