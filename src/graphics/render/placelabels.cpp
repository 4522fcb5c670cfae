/*
 * Finds places for point labels so that their boxes keep off one another and off the labelled
 * points. placelabels turns the graph's free texts into pixel boxes, LabelTable shifts these in
 * several passes, and the result is written back to x1 and y1 in axis values. The labelled points
 * themselves stay in x1r and y1r, so a later run starts from the same points. Which texts count as
 * turned spans is read from the graph, so that has to be settled before.
 */
#include "graphics/render/placelabels.h"

#include "graphics/render/fixedtext.h"
#include "graphics/render/spanlabels.h"
#include "graphics/render/symbols.h"
#include "graphics/viewport.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int usualReach = 3; // of a symbol from its point

// Item and pusher are bare pointers into vectors, so neither the objects nor the labels may be
// added to or removed while these are in use.
struct Label {
    grobject *item;
    int ax, ay; // the labelled point in pixels
    int x, y;   // top left corner of the box, while it has a place
    int w;
    bool placed = true;
    const Label *pusher = nullptr; // took this one's place; it may not be pushed aside in return
};

class LabelTable {
public:
    LabelTable(std::vector<Label> &labels, int lineHeight, int symbolReach, const QRect &plotArea)
        : labels(labels), h(lineHeight), reach(symbolReach), area(plotArea) {}

    void spreadlabels() {
        // Labels pushed aside wait for the next pass. One that finds no place counts as moved too
        // and is tried again, so the limit of ten is what ends a crowded graph.
        for (int pass = 1; pass <= 10; ++pass) {
            bool moved = false;
            for (int k = 0; k < count(); ++k) {
                if (label(k).placed && labelfree(label(k).x, label(k).y, k) == free) continue;
                move(k);
                moved = true;
            }
            if (!moved) return;
        }
    }

private:
    static constexpr int noPlace = -2, free = -1;

    int count() const { return static_cast<int>(labels.size()); }
    Label &label(int k) const { return labels[static_cast<std::size_t>(k)]; }

    // Whether label k can stand at (x, y): noPlace, free, or the one label whose box it would cover.
    int labelfree(int x, int y, int k) const {
        const int right = x + label(k).w - 1;
        if (!area.contains(QRect(x, y, label(k).w, h))) return noPlace; // it would be cut off
        int covered = free;
        for (int j = 0; j < count(); ++j) {
            if (j == k) continue;
            const Label &other = label(j);
            // Points count even if their own label has no place. They are widened by reach to the
            // sides only.
            if (y <= other.ay && other.ay <= y + h && other.ax - reach <= right && other.ax + reach >= x)
                return noPlace;
            // Boxes may overlap a little: with h = 15, rows 8 apart pass, since only a distance up
            // to 7 counts as covering.
            if (!other.placed || std::abs(other.y - y) > h / 2 || other.x > right || other.x + other.w < x)
                continue;
            // Only a single label can be pushed aside, and not the one that pushed this one, or
            // the two would swap places for ever.
            if (covered != free || label(k).pusher == &other) return noPlace;
            covered = j;
        }
        return covered;
    }

    void move(int k) const {
        // Two rounds are enough: the place tried last covered just the label now removed, so it is
        // free the second time.
        for (;;) {
            const int covered = tryPlaces(k);
            if (covered == free) return;
            if (covered == noPlace) {
                unplace(label(k));
                return;
            }
            unplace(label(covered), &label(k)); // it looks for a new place in the next pass
        }
    }

    static void unplace(Label &label, const Label *pusher = nullptr) {
        label.placed = false;
        label.pusher = pusher;
    }

    // Right and left of the point, then above and below. What the last place tried would cover.
    int tryPlaces(int k) const {
        Label &l = label(k);
        int found = noPlace;
        const auto fits = [&](int x, int y) {
            found = labelfree(x, y, k);
            if (found != free) return false;
            l.x = x;
            l.y = y;
            l.placed = true;
            l.pusher = nullptr;
            return true;
        };
        // One pixel beyond the symbol's reach: with ax = 100, w = 40 and reach = 3 the box starts
        // at 104, or at 56 and ends at 95.
        const int right = l.ax + reach + 1, left = l.ax - l.w - reach - 1;
        if (fits(right, l.ay - h / 2) || fits(left, l.ay - h / 2)) return free;
        // Above, then below, in columns that are multiples of 4: ax = 100 and w = 42 give 60, 64
        // and so on to 100.
        for (const int y : {l.ay - h - (reach - usualReach), l.ay + (reach - usualReach)})
            for (int x = (std::max(l.ax - l.w, 1) + 3) / 4 * 4; x <= l.ax; x += 4)
                if (fits(x, y)) return free;
        return found;
    }

    std::vector<Label> &labels;
    const int h, reach;
    const QRect area;
};

bool namesSymbol(const grcontext &g, const grdetail &label) {
    return std::ranges::any_of(g.grobjects, [&](const grobject &item) {
        return item.x1 == label.x1r && item.y1 == label.y1r
            && (ispointsymbol(item.otyp) || item.otyp == otype::Image || item.otyp == otype::Bubble);
    });
}

} // namespace

void placelabels(grcontext &g, const QFontMetricsF &font) {
    constexpr std::size_t most = 200;
    const QRect area = QRectF(g.margins.left(), g.margins.top(), g.width, g.height).toRect();
    const int h = static_cast<int>(font.height());
    const int reach = std::max(usualReach, static_cast<int>(std::ceil(2 * g.symbolsize))), gap = reach + 1;
    const int rightEdge = area.x() + area.width();
    // Not less than the area's top, even if a line is higher than the area; std::clamp below needs
    // its limits in order.
    const int lowest = area.y() + std::max(0, area.height() - h);
    std::vector<Label> labels;
    for (grobject &item : g.grobjects) {
        if (item.otyp != otype::Txt || !item.visible || isfixedtext(item) || isturnedspan(g, item)) continue;
        const grdetail &detail = item.detail();
        const QPointF anchor = axisPoint(g, detail.x1r, detail.y1r);
        if (outsideview(g, anchor)) continue;
        // Nothing has been written to the items yet, so leaving here changes none of them.
        if (labels.size() == most) return;
        const QPointF at = toscreen(g, anchor);
        const int ax = static_cast<int>(at.x());
        const int ay = static_cast<int>(at.y());
        const int w = static_cast<int>(font.horizontalAdvance(detail.text));
        // With rightEdge = 500, ax = 480, w = 40 and gap = 4 the right side is too narrow: a
        // symbol's label goes to 436, left of its point, another to 456, at the edge.
        const int x =
            ax + gap + w <= rightEdge ? ax + gap : (namesSymbol(g, detail) ? ax : rightEdge) - w - gap;
        labels.push_back({&item, ax, ay, x, std::clamp(ay - 4, area.y(), lowest), w});
    }
    LabelTable(labels, h, reach, area).spreadlabels();

    for (const Label &label : labels) {
        grobject &item = *label.item;
        item.x1 = item.detail().x1r;
        item.y1 = item.detail().y1r;
        if (!label.placed && label.ax + label.w <= rightEdge && label.ay <= lowest)
            continue; // over its point
        int column = label.placed ? label.x : label.ax;
        if (!label.placed && column + label.w > rightEdge)
            column = namesSymbol(g, item.detail()) ? std::max(area.x(), label.ax - label.w - gap)
                                                   : rightEdge - label.w;
        const int row = label.placed ? label.y : std::min(label.ay, lowest);
        // Back from pixels to axis values, rows counted from the bottom: height 400, top margin
        // 20, row 220 and scaley 100 give 2 above yscalestart. On a logarithmic axis starting at 0
        // that is the value 100.
        const double x = (column - g.margins.left()) / g.scalex + g.xscalestart;
        const double y = (g.height + g.margins.top() - row) / g.scaley + g.yscalestart;
        item.x1 = g.logx ? std::pow(10, x) : x;
        item.y1 = g.logy ? std::pow(10, y) : y;
    }
}
