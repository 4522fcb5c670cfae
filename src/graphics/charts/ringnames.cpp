/*
 * Arranges the names of ring parts in two columns and joins each name to its part. The sign of a
 * name's horizontal direction picks its half. Within a half, names are tried from the heaviest
 * down, and the whole layout is worked out again for each candidate, which stays only if every
 * line still fits. Drawing waits until the final set is known.
 */
#include "graphics/charts/ringnames.h"

#include "graphics/charts/sidetext.h"

#include <QLineF>

#include <algorithm>
#include <cmath>

namespace {

struct Row {
    const RingName *name;
    double y;
};

// The lines from the ring to the names of one half, which move apart towards the top and the bottom. None
// when a name has no room beside what it names, so that its line would run along the ring.
std::vector<QLineF> linesto(std::vector<Row> rows, Side side, double radius, double line) {
    const double top = 1.79 * radius;
    if (rows.size() > static_cast<std::size_t>(2 * top / line)) return {};
    // Rows must ascend in y. This pass pushes only rows above the middle upwards, away from the
    // row before.
    for (std::size_t k = 1; k < rows.size(); ++k)
        if (rows[k].y > 0) rows[k].y = std::max(rows[k].y, rows[k - 1].y + line);
    double limit = top + line;
    // Going down from the highest row, this keeps the rows below top and spreads them again; the
    // loop after it does the same from the bottom.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) limit = row->y = std::min(row->y, limit - line);
    limit = -top - line;
    std::vector<QLineF> lines;
    for (const auto &[name, wanted] : rows) {
        const double y = limit = std::max(wanted, limit + line);
        const double outer = name->rim + 0.2 * radius;
        const double clear = std::sqrt(std::max(0.0, outer * outer - y * y));
        const double x =
            std::max(clear, outer * std::abs(name->direction.x())) * (side == Side::Left ? -1 : 1);
        const QPointF start = (name->rim + 0.05 * radius) * name->direction;
        lines.emplace_back(start, QPointF(x, y));
        const double outwards = QPointF::dotProduct(lines.back().p2() - start, name->direction);
        // A line must gain at least a quarter of its length in the outward direction, or the whole
        // set fails.
        if (outwards < lines.back().length() / 4) return {};
    }
    return lines;
}

void addhalf(grcontext &g, std::vector<Row> rows, Side side, double radius, double line) {
    std::ranges::stable_sort(rows, std::greater(), [](const Row &row) { return row.name->weight; });
    std::vector<Row> named;
    std::vector<QLineF> lines;
    for (const Row &row : rows) {
        std::vector<Row> more = named;
        // Inserting by y keeps the ascending order that linesto needs.
        more.insert(std::ranges::upper_bound(more, row.y, {}, &Row::y), row);
        std::vector<QLineF> linesToMore = linesto(more, side, radius, line);
        // Only this name is dropped; a lighter one may still fit elsewhere.
        if (linesToMore.empty()) continue;
        named = std::move(more);
        lines = std::move(linesToMore);
    }
    for (std::size_t k = 0; k < named.size(); ++k) {
        addline(g, Layer::Ground, black, lines[k].x1(), lines[k].y1(), lines[k].x2(), lines[k].y2());
        addsidetext(g, Layer::Data, black, lines[k].p2(), side, named[k].name->text);
    }
}

} // namespace

void addringnames(grcontext &g, const std::vector<RingName> &names, double radius, double line) {
    std::vector<Row> left, right;
    for (const RingName &name : names)
        (name.direction.x() <= 0 ? left : right)
            .push_back({&name, (name.rim + 0.2 * radius) * name.direction.y()});
    addhalf(g, std::move(right), Side::Right, radius, line);
    addhalf(g, std::move(left), Side::Left, radius, line);
}
