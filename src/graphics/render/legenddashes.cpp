/*
 * Gives the lines of a graph without colours their dashes. legenddashes hands out styles by the
 * order of the legend's colours, and withlegenddashes copies the graph's items, sets these styles
 * and joins lines that continue each other into polylines. Both work by colour, which is what ties
 * a line to its legend entry.
 */
#include "graphics/render/legenddashes.h"

#include "graphics/functioncurves.h"

#include <algorithm>
#include <array>
#include <set>

namespace {

bool isnamed(const grobject &item) {
    return (item.otyp == otype::Line || item.otyp == otype::Polyline) && item.style == TStrokeDash::Solid;
}

// A logarithmic axis has no place for it.
bool isbeyond(const grcontext &g, const grobject &line) {
    // Such a line stays single because drawpositivepart treats the two kinds differently: it moves
    // the end of a level or upright line to the edge, but parts a polyline there.
    return (g.logx && std::min(line.x1, line.x2) <= 0) || (g.logy && std::min(line.y1, line.y2) <= 0);
}

// Confidence limits: dashed, or curves that no legend names. Single lines of that kind are marks.
bool islimit(const grobject &item) {
    return item.style == TStrokeDash::Dash
        || (item.style == TStrokeDash::Custom && item.otyp == otype::Polyline);
}

// Lines that make one, which stands at the place of the first.
struct Path {
    // An index into `items`, which stays right while the vector grows.
    std::size_t place;
    std::vector<double> x, y;

    bool goesOnWith(const grobject &line) const { return x.back() == line.x1 && y.back() == line.y1; }
};

} // namespace

std::map<Argb, TStrokeDash> legenddashes(const grcontext &g) {
    std::map<Argb, TStrokeDash> dashes;
    if (g.colors || !g.legend) return dashes;
    using enum TStrokeDash;
    const bool haslimits = std::ranges::any_of(g.grobjects, islimit);
    // Limits are drawn with Dash, so a graph that has them uses LongDash for its fifth line.
    const std::array inTurn{Solid, DashDot, Dot, DashDotDot, haslimits ? LongDash : Dash};
    std::set<Argb> lines;
    for (const grobject &item : g.grobjects)
        if (isnamed(item)) lines.insert(item.Color);
    for (int i = 1; i <= g.legendcolors.size(); ++i)
        if (lines.contains(g.legendcolors[i]))
            dashes.emplace(g.legendcolors[i], inTurn[static_cast<std::size_t>(i - 1) % inTurn.size()]);
    return dashes;
}

std::vector<grobject> withlegenddashes(const grcontext &g) {
    const std::map<Argb, TStrokeDash> dashes = legenddashes(g);
    std::vector<grobject> items;
    std::map<Argb, Path> paths; // the last in each colour
    const auto finish = [&items](Path &path) {
        // A path of two points is a single line and stays one.
        if (path.x.size() == 2) return;
        grobject &line = items[path.place];
        line.otyp = otype::Polyline;
        line.setDetail({.pointlistx = std::move(path.x), .pointlisty = std::move(path.y)});
    };
    for (const grobject &item : g.grobjects) {
        const auto dash = isnamed(item) ? dashes.find(item.Color) : dashes.end();
        if (dash == dashes.end() || dash->second == TStrokeDash::Solid) {
            items.push_back(item);
            if (islimit(item)) items.back().style = TStrokeDash::Dash;
            continue;
        }
        if (item.otyp == otype::Line && !isfunction(item) && !isbeyond(g, item)) {
            const auto last = paths.find(item.Color);
            // The ends must be exactly equal. (0,0) to (1,2) and (1,2) to (3,1) become one curve
            // with x 0, 1, 3 and y 0, 2, 1, and the second line is not copied.
            if (last != paths.end() && last->second.goesOnWith(item)) {
                last->second.x.push_back(item.x2);
                last->second.y.push_back(item.y2);
                continue;
            }
            // The new path replaces the old one in the map, so the points gathered there must go
            // into its item first.
            if (last != paths.end()) finish(last->second);
            paths.insert_or_assign(item.Color, Path{items.size(), {item.x1, item.x2}, {item.y1, item.y2}});
        }
        items.push_back(item);
        items.back().style = dash->second;
    }
    // The last path of each colour has had no successor to finish it.
    for (auto &[color, path] : paths) finish(path);
    return items;
}
