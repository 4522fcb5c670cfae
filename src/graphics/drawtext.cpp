/*
 * Draws the text objects of a graph. Rotated texts branch off first; the others are converted to
 * screen positions, skipped when outside the view, and aligned by their type. Labels above the
 * plot take their place from a count instead of data coordinates.
 */
#include "graphics/drawing.h"
#include "graphics/viewport.h"

#include <cmath>
#include <numbers>

namespace {

using Anchor = TextMark::Anchor;

// A graph without colours shows its texts in black.
Argb textcolor(const grcontext &g, const grobject &item) { return g.colors ? item.Color : black; }

void drawrotated(const Drawing &drawing, const grobject &item) {
    const grcontext &g = drawing.g;
    if (outsideview(g, item.x1, item.y1)) return;
    const double angle = g.vertfontrotation * std::numbers::pi / 180;
    // Moves the text left by half the font height at 90 degrees, which centres it on its point,
    // and not at all at 0.
    const QPointF corner =
        toscreen(g, item.x1, item.y1) - QPointF(drawing.font.height() / 2 * std::sin(angle), 0);
    drawing.out.rotatedText(
        {item.detail().text, textcolor(g, item), corner, -static_cast<double>(g.vertfontrotation)});
}

} // namespace

void drawtext(const Drawing &drawing, const grobject &item) {
    if (item.otyp == otype::TxtRot) return drawrotated(drawing, item);

    const grcontext &g = drawing.g;
    if (!item.visible) return;
    // Right-aligned and centred texts label circles and triangles, which know no logarithmic axes.
    const QPointF anchor =
        item.otyp == otype::Txt ? axisPoint(g, item.x1, item.y1) : QPointF(item.x1, item.y1);
    if (outsideview(g, anchor)) return;

    const QPointF at = toscreen(g, anchor);
    const QString &text = item.detail().text;
    const QSizeF size = drawing.textsize(text);
    const double w = size.width(), h = size.height();
    // Left and top place the box relative to the point, while baseline shifts only the anchor,
    // whose x stays on the point.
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

void drawtoplabel(const Drawing &drawing, const grobject &label) {
    // Here x1 is a position and x2 a count: at W = 520 with x2 = 3, positions 1 to 3 give 154, 254
    // and 354.
    const double x = (drawing.W - 120) / (1 + label.x2) * label.x1 + 54;
    drawing.out.rotatedText({label.detail().text.left(18),
                             textcolor(drawing.g, label),
                             {x, 62},
                             -static_cast<double>(drawing.g.vertfontrotation)});
}
