/*
 * Converts between data, axis and screen coordinates, adjusts the range in view, and clips lines
 * to it. The state is in `grcontext`: the ends of the range are axis coordinates, hence logarithms
 * on a logarithmic axis, and whoever changes them here calls `setscale` afterwards. Points go
 * through `axisPoint` before `toscreen`, `outsideview` or the clipping routines.
 */
#include "graphics/viewport.h"

#include <algorithm>
#include <cmath>

QPointF axisPoint(const grcontext &g, double x, double y) {
    return {g.logx ? safelog10(x) : x, g.logy ? safelog10(y) : y};
}

QPointF dataPoint(const grcontext &g, double x, double y) {
    return {g.logx ? std::pow(10, x) : x, g.logy ? std::pow(10, y) : y};
}

QPointF toscreen(const grcontext &g, double x, double y) {
    return {(x - g.xscalestart) * g.scalex + g.margins.left(),
            g.height - (y - g.yscalestart) * g.scaley + g.margins.top()};
}

double bubblescale(const grcontext &g) {
    const auto isBubble = [](const grobject &item) { return item.otyp == otype::Bubble; };
    if (!g.logx || std::ranges::none_of(g.grobjects, isBubble)) return g.scalex;
    // Autoscaling works on a copy, so the range that g shows stays as it is.
    grcontext linear = g;
    linear.logx = false;
    autoscale(linear);
    return linear.scalex;
}

bool emptyviewport(const grcontext &g) {
    const auto hasScale = [](double range, int pixels) {
        // A range can be positive and still too small to divide by: 800 pixels over 1e-310
        // overflow.
        return range > 0 && std::isfinite(range) && std::isfinite(pixels / range);
    };
    return g.bitmapsize.width() < 2 * sideMargin || g.bitmapsize.height() < 2 * topMargin
        || !hasScale(g.xscaleend - g.xscalestart, g.bitmapsize.width())
        || !hasScale(g.yscaleend - g.yscalestart, g.bitmapsize.height());
}

static void setlinear(grcontext &g, bool upright, std::optional<double> start, std::optional<double> end) {
    // `upright` means the axis drawn vertically, whichever of the items' coordinates runs along
    // it. The callers derive it from `flipaxes`.
    if (upright ? g.logy : g.logx) return;
    if (start) (upright ? g.yscalestart : g.xscalestart) = *start;
    if (end) (upright ? g.yscaleend : g.xscaleend) = *end;
    setscale(g);
}

void setlinearx(grcontext &g, std::optional<double> start, std::optional<double> end) {
    setlinear(g, g.flipaxes, start, end);
}

void setlineary(grcontext &g, std::optional<double> start, std::optional<double> end) {
    setlinear(g, !g.flipaxes, start, end);
}

std::pair<double, double> xrange(const grcontext &g) {
    const QPointF from = dataPoint(g, g.xscalestart, g.yscalestart),
                  to = dataPoint(g, g.xscaleend, g.yscaleend);
    return g.flipaxes ? std::pair(from.y(), to.y()) : std::pair(from.x(), to.x());
}

void equalscales(grcontext &g) {
    if (emptyviewport(g)) return;
    const double rangex = g.xscaleend - g.xscalestart, rangey = g.yscaleend - g.yscalestart;
    // On 500 by 500 pixels, x from 0 to 10 and y from 0 to 2 take 0.02 and 0.004 units a pixel, so
    // y becomes -4 to 6.
    const auto widen = [](double &start, double &end, double range) {
        const double middle = (start + end) / 2;
        start = middle - range / 2;
        end = middle + range / 2;
    };
    if (rangex / g.width >= rangey / g.height)
        widen(g.yscalestart, g.yscaleend, rangex * g.height / g.width);
    else
        widen(g.xscalestart, g.xscaleend, rangey * g.width / g.height);
    setscale(g);
}

void scalewithmargin(grcontext &g, double share) {
    autoscale(g, Rounded::None);
    // Both axes get the same margin in units: a share of 0.1 turns 10 by 4 into 12 by 6.
    const double margin = share * std::max(g.xscaleend - g.xscalestart, g.yscaleend - g.yscalestart);
    g.xscalestart -= margin;
    g.xscaleend += margin;
    g.yscalestart -= margin;
    g.yscaleend += margin;
    setscale(g);
}

bool outsideview(const grcontext &g, double x, double y) {
    // Comparisons with NaN are false, so the negated form puts such a point outside; testing for x
    // < start and so on would let it in.
    return !(x >= g.xscalestart && x <= g.xscaleend && y >= g.yscalestart && y <= g.yscaleend);
}

bool lineoutside(const grcontext &g, QPointF from, QPointF to) {
    return (from.x() < g.xscalestart && to.x() < g.xscalestart)
        || (from.x() > g.xscaleend && to.x() > g.xscaleend)
        || (from.y() < g.yscalestart && to.y() < g.yscalestart)
        || (from.y() > g.yscaleend && to.y() > g.yscaleend);
}

namespace {

// One bit for each edge, so that the codes of two ends have a common bit just when both lie beyond
// the same edge.
enum Outcode { Inside = 0, Left = 1, Right = 2, Below = 4, Above = 8 };

int outcode(const grcontext &g, QPointF p) {
    const int vertical = p.y() > g.yscaleend ? Above : p.y() < g.yscalestart ? Below : Inside;
    const int horizontal = p.x() > g.xscaleend ? Right : p.x() < g.xscalestart ? Left : Inside;
    return vertical | horizontal;
}

} // namespace

void clipline(const grcontext &g, QPointF &from, QPointF &to) {
    // Two cuts for each end: at a corner, rounding could send it from one edge to the other for ever.
    for (QPointF *end : {&from, &from, &to, &to}) {
        // Tested again before each cut, as an end may have moved. It also protects the divisions:
        // when one end is below and the other isn't, d.y() can't be 0.
        if (outcode(g, from) & outcode(g, to)) return;
        // In a view from 0 to 10 both ways, a line from (-5, -5) to (5, 10) is first cut below, at
        // (-1.67, 0), and then at the left, at (0, 2.5). That is why one end may need two cuts.
        const int code = outcode(g, *end);
        if (code == Inside) continue;
        const QPointF d = to - from;
        QPointF moved;
        if (code & Below)
            moved = {from.x() + d.x() * (g.yscalestart - from.y()) / d.y(), g.yscalestart};
        else if (code & Right)
            moved = {g.xscaleend, from.y() + d.y() * (g.xscaleend - from.x()) / d.x()};
        else if (code & Left)
            moved = {g.xscalestart, from.y() + d.y() * (g.xscalestart - from.x()) / d.x()};
        else
            moved = {from.x() + d.x() * (g.yscaleend - from.y()) / d.y(), g.yscaleend};
        *end = moved;
    }
}
