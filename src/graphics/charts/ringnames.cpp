#include "graphics/charts/ringnames.h"

#include "graphics/charts/sidetext.h"

#include <algorithm>
#include <cmath>

namespace {

struct Row {
    const RingName *name;
    double y;
};

// The names of one half. They move apart towards the top and the bottom.
void addhalf(grcontext &g, std::vector<Row> rows, Side side, double radius, double line) {
    const double top = 1.79 * radius;
    const auto most = static_cast<std::size_t>(2 * top / line);
    std::ranges::stable_sort(rows, std::greater(), [](const Row &row) { return row.name->weight; });
    if (rows.size() > most) rows.resize(most);
    std::ranges::stable_sort(rows, {}, &Row::y);

    for (std::size_t k = 1; k < rows.size(); ++k)
        if (rows[k].y > 0) rows[k].y = std::max(rows[k].y, rows[k - 1].y + line);
    double limit = top + line;
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) limit = row->y = std::min(row->y, limit - line);
    limit = -top - line;
    for (const auto &[name, wanted] : rows) {
        const double y = limit = std::max(wanted, limit + line);
        const double outer = name->rim + 0.2 * radius;
        const double clear = std::sqrt(std::max(0.0, outer * outer - y * y));
        const double x =
            std::max(clear, outer * std::abs(name->direction.x())) * (side == Side::Left ? -1 : 1);
        const QPointF start = (name->rim + 0.05 * radius) * name->direction;
        addline(g, Layer::Ground, black, start.x(), start.y(), x, y);
        addsidetext(g, Layer::Data, black, {x, y}, side, name->text);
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
