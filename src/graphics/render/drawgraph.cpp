/*
 * Draws a whole graph by handing its parts to a GraphBackend in a fixed order, between one begin
 * and one end. Margins and label places are settled first, as the rest is measured against them.
 * The items then follow layer by layer inside a clip, with the grid between the ground and the
 * data. Scale, axes, top labels and title come after that clip has ended, so they can stand in the
 * margins.
 */
#include "graphics/render/drawgraph.h"

#include "graphics/functioncurves.h"
#include "graphics/render/drawing.h"
#include "graphics/render/legenddashes.h"
#include "graphics/render/logaxes.h"
#include "graphics/render/margins.h"
#include "graphics/render/placelabels.h"
#include "graphics/render/spanlabels.h"
#include "graphics/viewport.h"
#include "numerics/rounding.h"

#include <algorithm>
#include <cmath>

namespace {

void drawlayer(const Drawing &drawing, const std::vector<grobject> &items, Layer layer) {
    const bool log = drawing.g.logx || drawing.g.logy;
    // Chosen once for the whole layer: a single logarithmic axis is enough to need
    // drawpositivepart.
    const auto draw = log ? drawpositivepart : drawitem;
    for (const grobject &added : items) {
        if (added.layer != layer) continue;
        std::optional<grobject> curve;
        if (log && isfunction(added)) curve = onlogaxes(added);
        const grobject &item = curve ? *curve : added;
        const bool whole = standsonframe(drawing.g, item), cut = leavesplotarea(drawing, item);
        // The caller's clip to drawing.room is open on entry and must be open again after each
        // item. An item that stands on the frame is drawn with no clip, one that leaves the plot
        // area with a clip to that area.
        if (whole || cut) drawing.out.endClip();
        if (cut) drawing.out.beginClip(plotarea(drawing));
        draw(drawing, item);
        if (cut) drawing.out.endClip();
        if (whole || cut) drawing.out.beginClip(drawing.room);
    }
}

void drawtitle(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    if (g.title.isEmpty() || g.legend) return; // the legend stands in the title's place
    drawing.textAtRow(g.title, {drawing.W / 2, 35}, TextMark::Anchor::Middle);
}

} // namespace

bool drawgraph(grcontext &g, GraphBackend &out) {
    if (emptyviewport(g)) return false;
    const double W = g.bitmapsize.width(), H = g.bitmapsize.height();
    const QFontMetricsF font(graphfont(g.font, g.fontsize));
    // Changes g.margins, so it has to run before plotArea is computed from them.
    fitmargins(g, font);
    placelabels(g, font);

    const QRectF picture(0, 0, W, H), plotArea = picture - g.margins;
    const QRectF withinFrame = plotArea.adjusted(0.5, 0.5, -0.5, -0.5); // its line stays whole
    const QRectF room = g.frame ? withinFrame : picture;
    const Drawing drawing{g, out, font, W, H, room, bubblescale(g), {g, room}};

    out.begin({.size = {W, H}, .font = g.font, .fontsize = g.fontsize});
    if (g.frame) out.frame({plotArea, g.blue ? std::optional(g.framecol) : std::nullopt});

    std::vector<grobject> dashed;
    if (!g.colors && g.legend) dashed = withlegenddashes(g);
    // An empty `dashed` means that the graph's own items are drawn without a copy.
    const std::vector<grobject> &items = dashed.empty() ? g.grobjects : dashed;
    out.beginClip(drawing.room);
    drawlayer(drawing, items, Layer::Ground);
    if (g.grid && !g.polargrid) drawgrid(drawing);
    for (const Layer layer : {Layer::Data, Layer::Over, Layer::Top}) drawlayer(drawing, items, layer);
    out.endClip();

    if (showscale(g)) drawcolorscale(drawing);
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
    // Qt accepts only pixel sizes above 0, so tiny fonts are raised to 1.
    font.setPixelSize(std::clamp(num::roundToInt(pixels), 1, 500));
    return font;
}
