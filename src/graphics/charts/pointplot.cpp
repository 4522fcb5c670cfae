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
    int first = 0; // row
    num::TarrayD x, y;

    int size() const { return x.size(); }
};

std::vector<Group> groups(num::Values x, num::Values y, GroupNumbers groupnums, int ngroups) {
    std::vector<Group> result(static_cast<std::size_t>(ngroups));
    for (int i = 1; i <= x.size(); ++i) {
        const int k = groupnums[i];
        if (k < 1 || k > ngroups || !known(x, y, i)) continue;
        Group &group = result[static_cast<std::size_t>(k - 1)];
        if (group.first == 0) group.first = i;
        group.x.push_back(x[i]);
        group.y.push_back(y[i]);
    }
    return result;
}

} // namespace

void addrowpoints(grcontext &g, num::Values x, num::Values y, int tag, const QStringList &symbols,
                  Colors colors) {
    for (int i = 1; i <= x.size(); ++i)
        if (known(x, y, i)) addsymbol(g, tag, symbols[i - 1], x[i], y[i], colors[i]);
}

void addlabels(grcontext &g, num::Values x, num::Values y, Argb color, const QStringList &labels,
               bool visible) {
    addlabelsfrom(g, x, y, color, labels, 0, visible);
}

void addlabelsfrom(grcontext &g, num::Values x, num::Values y, Argb color, const QStringList &labels,
                   int offset, bool visible) {
    for (int i = 1; i <= x.size(); ++i)
        if (known(x, y, i)) addtext(g, 2, color, x[i], y[i], labels[i - 1 + offset], visible);
}

void addconvexhulls(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums, int ngroups,
                    Colors colors) {
    for (const Group &group : groups(x, y, groupnums, ngroups))
        if (group.size() > 2) addconvexhull(g, colors[group.first], group.x, group.y);
}

void addgroupellipses(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums, Colors colors) {
    for (const Group &group : groups(x, y, groupnums, groupnums.size()))
        if (group.size() > 2) addgroupellipse(g, colors[group.first], group.x, group.y);
}

void addgrouplabels(grcontext &g, num::Values x, num::Values y, GroupNumbers groupnums,
                    const QStringList &groupnames) {
    int k = 0;
    for (const Group &group : groups(x, y, groupnums, groupnums.size())) {
        if (group.size() > 0) addtext(g, 3, red, num::mean(group.x), num::mean(group.y), groupnames[k]);
        ++k;
    }
}

void addmst(grcontext &g, num::Values x, num::Values y) {
    std::vector<num::Point> points;
    for (int i = 1; i <= x.size(); ++i)
        if (known(x, y, i)) points.push_back({x[i], y[i]});
    for (const num::TreeEdge &edge : num::spanningtree(points)) {
        const num::Point &from = points[static_cast<std::size_t>(edge.i)];
        const num::Point &to = points[static_cast<std::size_t>(edge.j)];
        addline(g, 1, grey, from.x, from.y, to.x, to.y);
    }
}
