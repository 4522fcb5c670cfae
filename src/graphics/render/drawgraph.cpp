#include "graphics/render/drawgraph.h"

#include "graphics/render/drawing.h"
#include "graphics/render/logaxes.h"
#include "graphics/render/margins.h"
#include "graphics/render/placelabels.h"
#include "graphics/render/spanlabels.h"
#include "graphics/viewport.h"
#include "numerics/rounding.h"

#include <algorithm>
#include <cmath>

namespace {

void drawlayer(const Drawing &drawing, int layer) {
    const auto draw = drawing.g.logx || drawing.g.logy ? drawpositivepart : drawitem;
    for (const grobject &item : drawing.g.grobjects)
        if (item.tag == layer) draw(drawing, item);
}

void drawtitle(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    if (g.title.isEmpty() || g.legend) return; // the legend stands in the title's place
    const QSizeF size = drawing.textsize(g.title);
    const QPointF middle(drawing.W / 2, 35);
    drawing.text(g.title, black, {middle - QPointF(size.width(), size.height()) / 2, size}, {middle.x(), 45},
                 TextMark::Anchor::Middle, TextMark::Form::Black);
}

} // namespace

void Drawing::text(const QString &text, Argb color, const QRectF &box, QPointF at, TextMark::Anchor anchor,
                   TextMark::Form form) const {
    const double before = anchor == TextMark::Anchor::Middle ? box.width() / 2
                        : anchor == TextMark::Anchor::End    ? box.width()
                                                             : 0;
    out.text({text, color, box, at, at - QPointF(before, 0), anchor, form});
}

bool drawgraph(grcontext &g, GraphBackend &out) {
    if (emptyviewport(g)) return false;
    const double W = g.bitmapsize.width(), H = g.bitmapsize.height();
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    fitmargins(g, font);
    placelabels(g, font);

    const auto matrix = std::find_if(g.grobjects.begin(), g.grobjects.end(),
                                     [](const grobject &item) { return item.otyp == otype::Matrix; });
    const grobject *firstmatrix = matrix == g.grobjects.end() ? nullptr : &*matrix;
    const Drawing drawing{
        g, out, font, W, H, firstmatrix, firstmatrix ? matrixmark(g, *firstmatrix) : nullptr};

    const QRectF plotArea = QRectF(0, 0, W, H) - g.margins;
    out.begin({.size = {W, H},
               .font = g.font,
               .fontsize = g.fontsize,
               .image = drawing.firstmark,
               .margins = g.margins});
    if (g.frame) out.frame({plotArea, g.blue ? std::optional(g.framecol) : std::nullopt});

    out.beginClip(plotArea, g.frame);
    drawlayer(drawing, 0);
    if (g.grid && !g.polargrid) drawgrid(drawing);
    for (const int layer : {1, 2, 3}) drawlayer(drawing, layer);
    out.endClip();

    if (g.axes) drawaxes(drawing);
    drawtoplabels(drawing);
    drawturnedspans(drawing);
    drawtitle(drawing);
    out.end();
    return true;
}

QFont graphfont(const QString &family, double pixels) {
    QFont font;
    // Liberation Sans has the widths of the fonts that the SVG and PDF files name.
    font.setFamilies({family, QStringLiteral("Liberation Sans"), QStringLiteral("DejaVu Sans")});
    font.setStyleHint(QFont::SansSerif);
    font.setPixelSize(std::clamp(num::roundToInt(pixels), 1, 500));
    return font;
}
