#include "numerics/spanningtree.h"

#include "numerics/sorting.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <tuple>

namespace num {

namespace {

double distance(const Point &a, const Point &b) {
    const double dx = a.x - b.x, dy = a.y - b.y;
    return std::sqrt(dx * dx + dy * dy);
}

struct Tree {
    std::vector<TreeEdge> edges;
    bool unique = true; // false when an equally short edge could have been taken
};

// Prim's method: always the shortest edge from the tree to a point outside.
Tree growTree(const std::vector<Point> &points) {
    struct Outside {
        int point;
        int nearest; // point of the tree
        double d;
        bool tied; // with another point of the tree
    };
    std::vector<Outside> outside;
    for (int i = 1; i < static_cast<int>(points.size()); ++i)
        outside.push_back({i, 0, std::numeric_limits<double>::infinity(), false});

    Tree tree;
    for (int latest = 0; !outside.empty();) {
        Outside *next = &outside.front();
        bool tied = false;
        for (Outside &candidate : outside) {
            const double d = distance(points[latest], points[candidate.point]);
            if (d < candidate.d)
                candidate = {candidate.point, latest, d, false};
            else if (d == candidate.d)
                candidate.tied = true;
            if (candidate.d < next->d) {
                next = &candidate;
                tied = false;
            } else if (candidate.d == next->d && &candidate != next) {
                tied = true;
            }
        }
        tree.unique = tree.unique && !tied && !next->tied;
        latest = next->point;
        tree.edges.push_back({std::min(latest, next->nearest), std::max(latest, next->nearest), next->d});
        *next = outside.back();
        outside.pop_back();
    }
    std::sort(tree.edges.begin(), tree.edges.end(), [](const TreeEdge &a, const TreeEdge &b) {
        return std::tie(a.d, a.i, a.j) < std::tie(b.d, b.i, b.j);
    });
    return tree;
}

int findroot(int i, std::vector<int> &parent) {
    while (parent[i] != i) i = parent[i] = parent[parent[i]];
    return i;
}

// Kruskal's method: the shortest edges that close no circle. Among equally short ones the heapsort
// decides, always in the same way.
std::vector<TreeEdge> joinTrees(const std::vector<Point> &points) {
    const int n = static_cast<int>(points.size());
    const int pairs = n * (n - 1) / 2;
    TarrayD d(pairs);
    TarrayI pair(pairs); // i n + j
    for (int i = 0, next = 1; i < n; ++i)
        for (int j = i + 1; j < n; ++j, ++next) {
            d[next] = distance(points[i], points[j]);
            pair[next] = i * n + j;
        }
    sort2(d, View<int>(pair));

    std::vector<int> parent(n);
    std::iota(parent.begin(), parent.end(), 0);
    std::vector<TreeEdge> edges;
    for (int next = 1; static_cast<int>(edges.size()) < n - 1; ++next) {
        const int i = pair[next] / n, j = pair[next] % n;
        const int ri = findroot(i, parent), rj = findroot(j, parent);
        if (ri == rj) continue;
        parent[std::max(ri, rj)] = std::min(ri, rj);
        edges.push_back({i, j, d[next]});
    }
    return edges;
}

} // namespace

std::vector<TreeEdge> spanningtree(const std::vector<Point> &points) {
    // Sorting the pairs of more points would keep the user waiting, for a tree of the same length.
    constexpr std::size_t sortable = 3000;
    Tree tree = growTree(points);
    if (tree.unique || points.size() > sortable) return tree.edges;
    return joinTrees(points);
}

} // namespace num
