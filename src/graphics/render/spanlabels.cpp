/*
 * Decides for the left and the upper edge whether the names of stretches must be turned, measures
 * the margins they then need and draws them. turnedspans finds the two flags; the other functions
 * go by those in g.spansturned, so these must be set before room is measured or anything drawn.
 * labelsAlong collects an edge's names in view and moveApart spreads them. Outer names on the left
 * skip both and get a column of their own.
 */
#include "graphics/render/spanlabels.h"

#include "graphics/render/margins.h"
#include "graphics/viewport.h"

#include <algorithm>

namespace {

constexpr Layer outerLayer = Layer::Data; // on the left: the names of whole blocks, which stay upright

bool isLeft(const grobject &item) { return item.otyp == otype::TxtRot; }

struct Label {
    const grobject *item;
    double middle; // along the edge, in pixels
};

std::vector<Label> labelsAlong(const grcontext &g, bool left) {
    std::vector<Label> labels;
    for (const grobject &item : g.grobjects) {
        if (!isturnedspan(g, item) || isLeft(item) != left || (left && item.layer == outerLayer)) continue;
        // A name belongs to the middle of its stretch, which starts at y1 on the left, but at x1r
        // on the upper edge.
        const double half = item.detail().span / 2;
        const QPointF middle =
            left ? QPointF(item.x1, item.y1 + half) : QPointF(item.detail().x1r + half, item.y1);
        if (!outsideview(g, middle))
            labels.push_back({&item, left ? toscreen(g, middle).y() : toscreen(g, middle).x()});
    }
    // moveApart compares neighbours only, so it needs them in order.
    std::ranges::sort(labels, {}, &Label::middle);
    return labels;
}

// Labels move as little as it takes to keep a line between them. Where the picture is too small for that,
// some are left out.
void moveApart(std::vector<Label> &labels, double line, double end) {
    // Keeps one name in `every`: 50 names with line = 10 and end = 210 give 2.5, so 3, and 17
    // remain. The line taken off `end` makes up for rounding the number kept upwards. An empty
    // list gives 0, but then nothing is divided by it.
    const auto every =
        static_cast<std::size_t>(std::ceil(static_cast<double>(labels.size()) * line / (end - line)));
    std::erase_if(labels, [&, k = std::size_t(0)](const Label &) mutable { return k++ % every != 0; });
    // First onwards, then back from the end: with line = 10 and end = 100, the middles 80, 85, 95
    // become 80, 90, 100 and then 70, 80, 90.
    for (std::size_t k = 1; k < labels.size(); ++k)
        labels[k].middle = std::max(labels[k].middle, labels[k - 1].middle + line);
    for (auto label = labels.rbegin(); label != labels.rend(); ++label)
        end = label->middle = std::min(label->middle, end - line);
}

bool hasOuterNames(const grcontext &g) {
    return std::ranges::any_of(g.grobjects, [&](const grobject &item) {
        return isturnedspan(g, item) && isLeft(item) && item.layer == outerLayer;
    });
}

} // namespace

TurnedSpans turnedspans(const grcontext &g, const QFontMetricsF &font) {
    TurnedSpans turned;
    for (const grobject &item : g.grobjects) {
        if ((item.otyp != otype::Txt && !isLeft(item)) || item.detail().span == 0) continue;
        // The stretch in pixels: a span of 0.25 at scalex 400 has room for 100, so a name 120 wide
        // turns the whole upper edge.
        const double room = item.detail().span * (isLeft(item) ? g.scaley : g.scalex);
        if (font.horizontalAdvance(item.detail().text) > room)
            (isLeft(item) ? turned.left : turned.top) = true;
    }
    return turned;
}

bool isturnedspan(const grcontext &g, const grobject &item) {
    const bool turned = isLeft(item) ? g.spansturned.left : item.otyp == otype::Txt && g.spansturned.top;
    return turned && item.detail().span > 0;
}

QSizeF roomforspans(const grcontext &g, const QFontMetricsF &font) {
    const auto longest = [&](bool left) {
        double most = 0;
        for (const Label &label : labelsAlong(g, left))
            most = std::max(most, font.horizontalAdvance(label.item->detail().text));
        return most;
    };
    if (!g.spansturned.left && !g.spansturned.top) return {0, 0};
    // Turned names point away from their edge, so their length is the margin's depth. The extra
    // line + 4 must agree with `taken` in drawturnedspans.
    return {longest(true) + (hasOuterNames(g) ? font.height() + 4 : 0), longest(false)};
}

void drawturnedspans(const Drawing &drawing) {
    const grcontext &g = drawing.g;
    if (!g.spansturned.left && !g.spansturned.top) return;
    const double line = drawing.font.height();

    std::vector<Label> labels = labelsAlong(g, true);
    moveApart(labels, 0.9 * line, drawing.H);
    const double taken = hasOuterNames(g) ? line + 4 : 0;
    for (const auto &[item, row] : labels) {
        // The names end here and grow to the left, as far as the outer column.
        const double end = toscreen(g, item->x1 + 6, 0).x();
        const QString text = fittedname(item->detail().text, drawing.font, end - taken);
        drawing.textAtRow(text, {end, row}, TextMark::Anchor::End, item->Color);
    }

    const auto upright = [&](const grobject &item, QPointF corner, double room) {
        const QString text = fittedname(item.detail().text, drawing.font, room);
        drawing.out.rotatedText({text, item.Color, drawing.font, corner, -90});
    };
    // Outer names run along the edge, so their stretch limits them, and they aren't moved apart.
    for (const grobject &item : g.grobjects)
        if (isturnedspan(g, item) && isLeft(item) && item.layer == outerLayer
            && !outsideview(g, item.x1, item.y1))
            upright(item, {2, toscreen(g, 0, item.y1).y()}, item.detail().span * g.scaley);

    labels = labelsAlong(g, false);
    moveApart(labels, 0.9 * line, drawing.W);
    for (const auto &[item, column] : labels) {
        const double start = toscreen(g, 0, item->detail().y1r - 5).y();
        // Half a line to the left centres the turned text on its column. It runs up to the
        // picture's edge, so its starting row is also its room.
        upright(*item, {column - line / 2, start}, start);
    }
}
