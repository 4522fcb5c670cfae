// Point symbols and lines.
#include "graphics/render/drawing.h"
#include "graphics/render/symbols.h"
#include "graphics/viewport.h"

#include <algorithm>
#include <cmath>

namespace {

Argb itemcolor(const grcontext &g, const grobject &item) { return g.colors ? item.Color : black; }

void drawsymbol(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const QPointF at = axisPoint(g, item.x1, item.y1);
    // The centre alone decides, so a symbol near the edge is not dropped for reaching over it.
    if (outsideview(g, at)) return;
    drawing.out.symbol(
        {g.pointsymbols ? otype::Dot : item.otyp, toscreen(g, at), g.symbolsize, itemcolor(g, item)});
}

void drawimage(const Drawing &drawing, const grobject &item) {
    const QPointF at = axisPoint(drawing.g, item.x1, item.y1);
    if (outsideview(drawing.g, at)) return;
    const double size = drawing.g.symbolsize;
    drawing.out.image({item.detail().symbol,
                       size / 3,
                       {otype::Dot, toscreen(drawing.g, at), size, itemcolor(drawing.g, item)}});
}

// NaN makes comparisons false and could slip through a test for being out of view, so callers ask
// this first.
bool finite(QPointF p) { return std::isfinite(p.x()) && std::isfinite(p.y()); }

void drawline(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    QPointF from = axisPoint(g, item.x1, item.y1), to = axisPoint(g, item.x2, item.y2);
    if (!finite(from) || !finite(to) || lineoutside(g, from, to)) return;
    // Moves the ends in place, so what follows works with the shortened line.
    clipline(g, from, to);
    if (lineoutside(g, from, to)) return; // it passes beyond a corner
    drawing.out.line({toscreen(g, from), toscreen(g, to), itemcolor(g, item), static_cast<double>(g.penwidth),
                      item.style});
}

void drawerrorbar(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    const QPointF from = axisPoint(g, item.x1, item.y1), to = axisPoint(g, item.x2, item.y2);
    if (!finite(from) || !finite(to) || lineoutside(g, from, to)) return;
    // The ends are passed on unshortened, since the caps belong at the true ends. A bar that
    // reaches out of view is cut by the clip instead.
    drawing.out.errorBar({item.otyp == otype::Horibarline, toscreen(g, from), toscreen(g, to),
                          itemcolor(g, item), static_cast<double>(g.penwidth), item.style});
}

void drawpolyline(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    std::vector<QPointF> points = vertices(g, item);
    if (points.empty()) return;
    drawing.out.polyline(
        {std::move(points), itemcolor(g, item), static_cast<double>(g.penwidth), item.style});
}

} // namespace

std::vector<QPointF> vertices(const grcontext &g, const grobject &item) {
    const grdetail &d = item.detail();
    // Lists of unequal length are read up to the end of the shorter one.
    const std::size_t n = std::min(d.pointlistx.size(), d.pointlisty.size());
    std::vector<QPointF> points;
    points.reserve(n + 1);
    for (std::size_t k = 0; k < n; ++k) {
        const QPointF exact = toscreen(g, axisPoint(g, d.pointlistx[k], d.pointlisty[k]));
        const QPointF p(static_cast<float>(exact.x()), static_cast<float>(exact.y()));
        // Tested after narrowing, so it judges the value that is kept. A vertex left out makes its
        // neighbours adjacent, and a polyline then joins them directly.
        if (finite(p)) points.push_back(p);
    }
    return points;
}

bool standsonframe(const grcontext &g, const grobject &item) {
    const bool bar = item.otyp == otype::Horibarline || item.otyp == otype::Vertbarline;
    // Without a frame the clip is the whole picture, so there is nothing to lift.
    if (!g.frame || !(bar || ispointsymbol(item.otyp) || item.otyp == otype::Image)) return false;
    const QPointF from = axisPoint(g, item.x1, item.y1), to = bar ? axisPoint(g, item.x2, item.y2) : from;
    // A bar with one end out of view must keep the clip, or it would run on across the frame.
    if (outsideview(g, from) || outsideview(g, to)) return false;
    if (item.otyp == otype::Image) return true; // of any size
    // The distance from the frame within which a mark may touch it: a symbol size of 4 gives 2 * 4
    // + 2 = 10 pixels.
    const double reach = (bar ? ErrorBarMark::cap : 2 * g.symbolsize) + 2;
    const QRectF clear =
        QRectF(g.margins.left(), g.margins.top(), g.width, g.height).adjusted(reach, reach, -reach, -reach);
    // Marks inside `clear` cannot reach the frame and need no change of clip. If the plot area is
    // narrower or lower than twice the reach, that rectangle is not valid and each mark in view
    // counts as standing on the frame.
    return !clear.isValid() || !clear.contains(toscreen(g, from)) || !clear.contains(toscreen(g, to));
}

bool leavesplotarea(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    // With a frame the clip in drawgraph already ends just inside the plot area.
    if (g.frame) return false;
    const grdetail &d = item.detail();
    // Two opposite corners of the surrounding box are enough to test all four sides. A centre at x
    // = 1 with a radius of 2 reaches -1 and so leaves a view that starts at 0.
    const auto leaves = [&](QPointF centre, double across, double up) {
        const QPointF half(across, up);
        return outsideview(g, centre - half) || outsideview(g, centre + half);
    };
    switch (item.otyp) {
    case otype::Polyline:
    case otype::Polygon:
        // The view is a rectangle, so edges between vertices that are all in view stay in view
        // too.
        for (std::size_t k = 0; k < std::min(d.pointlistx.size(), d.pointlisty.size()); ++k)
            if (outsideview(g, axisPoint(g, d.pointlistx[k], d.pointlisty[k]))) return true;
        return false;
    case otype::Ellipse: {
        const SemiAxes half = extent(semiaxes(g, item), d.r);
        // The box around an ellipse is reckoned in plain data units, which does not hold on
        // logarithmic axes; there it is cut in any case.
        return g.logx || g.logy || leaves({item.x1, item.y1}, half.a, half.b);
    }
    case otype::Arc:
    case otype::Sector:
        // The full circle is tested even for a short arc. At worst this sets a clip that cuts
        // nothing.
        return leaves({d.x1r, d.y1r}, d.r, d.r);
    case otype::Colcircle:
        return leaves({item.x1, item.y1}, d.r, d.r);
    case otype::Horibarline:
    case otype::Vertbarline:
        return outsideview(g, axisPoint(g, item.x1, item.y1))
            || outsideview(g, axisPoint(g, item.x2, item.y2));
    case otype::Bubble: // a point, while the margins have room for it
        return bubbleradius(drawing, item) > sideMargin;
    default:
        // Lines end up here too: drawline shortens them itself and they need no clip.
        return false;
    }
}

void drawitem(const Drawing &drawing, const grobject &item) {
    // Asked before the switch, because several kinds share drawsymbol and none of them has a case
    // below.
    if (ispointsymbol(item.otyp)) return drawsymbol(drawing, item);
    switch (item.otyp) {
    case otype::Image:
        return drawimage(drawing, item);
    case otype::Line:
        return drawline(drawing, item);
    case otype::Horibarline:
    case otype::Vertbarline:
        return drawerrorbar(drawing, item);
    case otype::Polyline:
        return drawpolyline(drawing, item);
    case otype::Polygon:
        return drawpolygon(drawing, item);
    case otype::Rec:
        return drawrect(drawing, item);
    case otype::Arc:
        return drawarc(drawing, item);
    case otype::Sector:
        return drawsector(drawing, item);
    case otype::Ellipse:
        return drawellipse(drawing, item);
    case otype::Colcircle:
        return drawcolcircle(drawing, item);
    case otype::Bubble:
        return drawbubble(drawing, item);
    case otype::Txt:
    case otype::TxtRight:
    case otype::TxtCenter:
    case otype::TxtRot:
        return drawtext(drawing, item);
    case otype::Matrix:
        return drawmatrix(drawing, item);
    default:
        return; // the 3D kinds and others that only basket files know
    }
}
