/*
 * Works out where a text with a fixed place stands: namedpoint gives its point on the axes, and
 * fixedplace turns that into pixels, a top and an anchor.
 */
#include "graphics/render/fixedtext.h"

#include "graphics/viewport.h"

bool isfixedtext(const grobject &item) {
    return item.otyp == otype::TxtRight || item.otyp == otype::TxtCenter
        || (item.otyp == otype::Txt && item.detail().r > 0);
}

QPointF namedpoint(const grcontext &g, const grobject &item) {
    const grdetail &d = item.detail();
    // Right-aligned and centred texts label circles and triangles, which know no logarithmic axes.
    return item.otyp == otype::Txt ? axisPoint(g, d.x1r, d.y1r) : QPointF(d.x1r, d.y1r);
}

TextPlace fixedplace(const grcontext &g, const grobject &item, double lineheight) {
    using enum TextMark::Anchor;
    const QPointF level = toscreen(g, namedpoint(g, item)) - QPointF(0, lineheight / 2);
    if (item.otyp != otype::Txt) return {level, item.otyp == otype::TxtRight ? End : Middle};

    const grdetail &d = item.detail();
    // Rounding leaves -1, 0 or 1 each way. Straight up, `a1` = pi/2, gives right 0 and down -1:
    // the text is centred and its bottom stands one pixel above the point.
    const double right = std::round(std::cos(d.a1)), down = -std::round(std::sin(d.a1));
    return {level + QPointF(right * d.r, down * (lineheight / 2 + 1)), right > 0   ? Start
                                                                       : right < 0 ? End
                                                                                   : Middle};
}
