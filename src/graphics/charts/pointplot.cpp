/*
 * Draws rows as symbols and labels, and groups as hulls, ellipses and names at their means. What
 * belongs to single rows is added straight from the coordinates, while the group functions first
 * sort the rows into one Group per number. Rows, coordinates and colours count from 1, but the
 * string lists and vectors count from 0. A row takes part only when both of its coordinates are
 * known.
 */
#include "graphics/charts/pointplot.h"

#include "graphics/charts/charts.h"
#include "graphics/groupshapes.h"
#include "numerics/geometry/spanningtree.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <cmath>

namespace {

bool known(num::Values x, num::Values y, int i) { return !num::isMissing(x[i]) && !num::isMissing(y[i]); }

// The points of one group as they are drawn.
struct Group {
    // Rows count from 1, so 0 means that the group has no point yet. It may serve as an index only
    // when the group has points.
    int first = 0; // row
    num::TarrayD x, y;

    int size() const { return x.size(); }
};

// Element k - 1 holds group k, and groups without points stay in the result as empty ones, so the
// place still tells the number.
std::vector<Group> groups(num::Values x, num::Values y, GroupNumbers groupnums, int ngroups) {
    std::vector<Group> result(static_cast<std::size_t>(ngroups));
    for (int i = 1; i <= x.size(); ++i) {
        const int k = groupnums[i];
        if (k < 1 || k > ngroups || !known(x, y, i)) continue;
        Group &group = result[static_cast<std::size_t>(k - 1)];
        // The first row that is drawn, not the first of the group: a row with a missing coordinate
        // does not set the colour.
        if (group.first == 0) group.first = i;
        group.x.push_back(x[i]);
        group.y.push_back(y[i]);
    }
    return result;
}

} // namespace

void addrowpoints(grcontext &g, Layer layer, Colors colors, num::Values x, num::Values y,
                  const QStringList &symbols) {
    for (int i = 1; i <= x.size(); ++i)
        if (known(x, y, i)) addsymbol(g, layer, colors[i], x[i], y[i], symbols[i - 1]);
}

void addlabels(grcontext &g, Argb color, num::Values x, num::Values y, const QStringList &labels,
               bool visible) {
    // Labels are added even when `visible` is false; the flag is handed on with each text.
    for (int i = 1; i <= x.size(); ++i)
        if (known(x, y, i)) addtext(g, Layer::Over, color, x[i], y[i], labels[i - 1], visible);
}

void addconvexhulls(grcontext &g, Colors colors, num::Values x, num::Values y, GroupNumbers groupnums,
                    int ngroups) {
    for (const Group &group : groups(x, y, groupnums, ngroups))
        if (group.size() > 2) addconvexhull(g, colors[group.first], group.x, group.y);
}

void addgroupellipses(grcontext &g, Colors colors, num::Values x, num::Values y, GroupNumbers groupnums) {
    // The number of rows serves as the upper limit for the group numbers, so a higher number
    // counts as no group.
    for (const Group &group : groups(x, y, groupnums, groupnums.size()))
        if (group.size() > 2) addgroupellipse(g, colors[group.first], group.x, group.y);
}

void addgrouplabels(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums,
                    const QStringList &groupnames) {
    // Counts empty groups too, which keeps names and groups in step: when group 2 is empty, group
    // 3 still takes groupnames[2].
    int k = 0;
    for (const Group &group : groups(x, y, groupnums, groupnums.size())) {
        if (group.size() > 0)
            addtext(g, Layer::Top, red, num::mean(group.x), num::mean(group.y), groupnames[k]);
        ++k;
    }
}

void addmst(grcontext &g, num::Values x, num::Values y) {
    std::vector<num::Point> points;
    for (int i = 1; i <= x.size(); ++i)
        if (known(x, y, i)) points.push_back({x[i], y[i]});
    // The edges index `points` from 0, not the rows: when row 2 is missing, row 3 is points[1].
    for (const num::TreeEdge &edge : num::spanningtree(points)) {
        const num::Point &from = points[static_cast<std::size_t>(edge.i)];
        const num::Point &to = points[static_cast<std::size_t>(edge.j)];
        addline(g, Layer::Data, grey, from.x, from.y, to.x, to.y);
    }
}
