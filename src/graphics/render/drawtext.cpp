#include "graphics/render/drawing.h"
#include "graphics/render/margins.h"
#include "graphics/render/spanlabels.h"
#include "graphics/viewport.h"

#include <QtMath>

#include <cmath>

namespace {

using Anchor = TextMark::Anchor;

Argb textcolor(const grcontext &g, const grobject &item) { return g.colors ? item.Color : black; }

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
    drawing.out.rotatedText({item.detail().text, textcolor(g, item), corner,
                             -static_cast<double>(g.vertfontrotation), drawing.textsize(item.detail().text)});
}

} // namespace

void drawtext(const Drawing &drawing, const grobject &item) {
    if (isturnedspan(drawing.g, item)) return;
    if (item.otyp == otype::TxtRot) return drawrotated(drawing, item);

    const grcontext &g = drawing.g;
    if (!item.visible) return;
    const grdetail &d = item.detail();
    // Right-aligned and centred texts label circles and triangles, which know no logarithmic axes.
    const auto place = [&](double x, double y) {
        return item.otyp == otype::Txt ? axisPoint(g, x, y) : QPointF(x, y);
    };
    if (outsideview(g, place(d.x1r, d.y1r))) return; // the point itself, wherever its label has moved

    const QPointF at = toscreen(g, place(item.x1, item.y1));
    const QString &text = d.text;
    if (!mayShow(drawing, at, text)) return;
    const QSizeF size = drawing.textsize(text);
    const double w = size.width(), h = size.height();
    const auto put = [&](double left, double top, double baseline, Anchor side) {
        drawing.text(text, textcolor(g, item), {at + QPointF(left, top), size}, at + QPointF(0, baseline),
                     side, TextMark::Form::Coloured);
    };
    if (item.otyp == otype::TxtRight)
        put(-w, -h / 2, 10, Anchor::End);
    else if (item.otyp == otype::TxtCenter)
        put(-w / 2, -h / 2, 5, Anchor::Middle);
    else
        put(0, 0, 10, Anchor::None);
}

void drawtoplabels(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    const QStringList names = toplabelnames(g);
    const double angle = qDegreesToRadians(1.0 * g.vertfontrotation);
    const double start = g.margins.top() - 8;
    const int every = everytoplabel(drawing, names);
    auto name = names.begin();
    for (const grobject &label : g.grobjects) {
        if (label.otyp != otype::Toplabel) continue;
        const QString &whole = *name++;
        if ((name - names.begin() - 1) % every != 0) continue;
        const double x = g.width / (1 + label.x2) * label.x1 + g.margins.left() - 6;
        if (label.tag != 10 || !mayShow(drawing, {x, start}, whole)) continue;
        const QString text = fittedname(whole, drawing.font, start / std::sin(angle));
        drawing.out.rotatedText({text,
                                 textcolor(g, label),
                                 {x, start - drawing.font.height() * std::cos(angle)},
                                 -static_cast<double>(g.vertfontrotation),
                                 drawing.textsize(text)});
    }
}
