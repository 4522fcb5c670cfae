/*
 * Puts text items on the drawing. drawtext sends an item by its type to drawrotated, drawfixed or
 * drawlabel, which turn its place into pixels, ask mayShow whether the output shows that region,
 * and hand the text to `drawing.out`. The names above the plot area go another way: drawtoplabels
 * walks through the graph's items itself, thins them out and draws them slanted. Slanted texts,
 * and fixed ones that run to one side, are shortened by fittedname to the room they have.
 */
#include "graphics/render/drawing.h"
#include "graphics/render/fixedtext.h"
#include "graphics/render/margins.h"
#include "graphics/render/spanlabels.h"
#include "graphics/viewport.h"

#include <QtMath>

#include <cmath>

namespace {

using Anchor = TextMark::Anchor;

Argb textcolor(const grcontext &g, const grobject &item) { return g.colors ? item.Color : black; }

// Estimates the reach from the number of characters instead of measuring: two font sizes for each
// and one to spare, in all directions, so that it holds for slanted texts and either anchor. Four
// characters at size 10 reach 2 * 10 * 5 = 100 pixels.
bool mayShow(const Drawing &drawing, QPointF at, const QString &text) {
    const double reach = 2 * drawing.g.fontsize * static_cast<double>(text.size() + 1);
    return drawing.out.shows(QRectF(at, at).adjusted(-reach, -reach, reach, reach));
}

void drawrotated(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    if (outsideview(g, item.x1, item.y1)) return;
    const double angle = qDegreesToRadians(1.0 * g.vertfontrotation);
    const QPointF corner =
        toscreen(g, item.x1, item.y1) - QPointF(drawing.font.height() / 2 * std::sin(angle), 0);
    if (!mayShow(drawing, corner, item.detail().text)) return;
    // The text rises to the right, so its room is the way along the slope to the top or the right
    // edge, whichever comes first. At 30 degrees a corner 100 pixels below the top has 100 / 0.5 =
    // 200 pixels.
    const double room = std::min((corner.y() - drawing.room.top()) / std::sin(angle),
                                 (drawing.room.right() - corner.x()) / std::cos(angle));
    drawing.out.rotatedText({fittedname(item.detail().text, drawing.font, room), textcolor(g, item),
                             drawing.font, corner, -static_cast<double>(g.vertfontrotation)});
}

void put(const Drawing &drawing, const grobject &item, const QString &text, QPointF top, Anchor anchor) {
    TextMark mark(text, textcolor(drawing.g, item), drawing.font, top, anchor);
    mark.amongItems = true;
    drawing.out.text(mark);
}

void drawfixed(const Drawing &drawing, const grobject &item) {
    const auto [top, anchor] = fixedplace(drawing.g, item, drawing.font.height());
    QString text = item.detail().text;
    if (!mayShow(drawing, top, text)) return;
    // A text anchored at its end runs left and has the room up to the left edge, one anchored at
    // its start the room on the right. A centred one keeps its full length.
    if (anchor != Anchor::Middle)
        text = fittedname(text, drawing.font,
                          anchor == Anchor::End ? top.x() - drawing.room.left()
                                                : drawing.room.right() - top.x());
    put(drawing, item, text, top, anchor);
}

void drawlabel(const Drawing &drawing, const grobject &item) {
    const grdetail &d = item.detail();
    const QPointF at = toscreen(drawing.g, axisPoint(drawing.g, item.x1, item.y1));
    if (!mayShow(drawing, at, d.text)) return;
    // One of too many to be placed turns away from the edge that would cut it.
    const bool turned = item.x1 == d.x1r && at.x() > drawing.room.center().x()
                     && at.x() + drawing.font.horizontalAdvance(d.text) > drawing.room.right() + 2;
    put(drawing, item, d.text, at, turned ? Anchor::End : Anchor::Start);
}

} // namespace

void drawtext(const Drawing &drawing, const grobject &item) {
    if (isturnedspan(drawing.g, item)) return;
    if (item.otyp == otype::TxtRot) return drawrotated(drawing, item);

    // The point that the text names decides, not the place it has moved to: a label goes when its
    // point leaves the view. Slanted texts have returned before this, so `visible` doesn't count
    // for them.
    if (!item.visible || outsideview(drawing.g, namedpoint(drawing.g, item))) return;
    isfixedtext(item) ? drawfixed(drawing, item) : drawlabel(drawing, item);
}

bool standsabove(const grcontext &g, const grobject &item) {
    return item.otyp == otype::Toplabel && item.layer == Layer::Edge
        && !outsideview(g, axisPoint(g, item.x1, 0).x(), g.yscalestart);
}

void drawtoplabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const double angle = qDegreesToRadians(1.0 * g.vertfontrotation);
    const double start = g.margins.top() - 8;
    QStringList names;
    for (const grobject &label : g.grobjects)
        if (standsabove(g, label)) names.append(label.detail().text);
    const int every = everytoplabel(drawing, names);
    int count = 0;
    for (const grobject &label : g.grobjects) {
        // The count goes on only for items that pass standsabove, the same test that gathered
        // `names`. With `every` at 3 the names 0, 3 and 6 are drawn. It comes before mayShow, so
        // that drawing a part of the picture picks the same names as drawing the whole.
        if (!standsabove(g, label) || count++ % every != 0) continue;
        const QString &whole = label.detail().text;
        const double x = toscreen(g, axisPoint(g, label.x1, 0)).x() - drawing.font.height() / 2;
        if (!mayShow(drawing, {x, start}, whole)) continue;
        // From `start` to the top of the picture, measured along the slope.
        const QString text = fittedname(whole, drawing.font, start / std::sin(angle));
        drawing.out.rotatedText({text,
                                 textcolor(g, label),
                                 drawing.font,
                                 {x, start - drawing.font.height() * std::cos(angle)},
                                 -static_cast<double>(g.vertfontrotation)});
    }
}
