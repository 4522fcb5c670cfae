#include "numerics/geometry/spanningtree.h"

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

void sortEdges(std::vector<TreeEdge> &edges) {
    std::sort(edges.begin(), edges.end(), [](const TreeEdge &a, const TreeEdge &b) {
        return std::tie(a.d, a.i, a.j) < std::tie(b.d, b.i, b.j);
    });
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
    sortEdges(tree.edges);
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

// Finds the nearest point of another tree. The points are halved alternately by x and by y; halves whose
// points all belong to one tree are passed over.
class NeighbourSearch {
public:
    explicit NeighbourSearch(const std::vector<Point> &points)
        : points(points), order(points.size()), treeOf(points.size()), treeOfPart(points.size()) {
        std::iota(order.begin(), order.end(), 0);
        halve(0, size(), true);
    }

    void setTrees(std::vector<int> trees) {
        treeOf = std::move(trees);
        label(0, size());
    }

    // Replaces `best` if point i has a shorter edge.
    void findShorter(int i, TreeEdge &best) const { search(0, size(), true, i, best); }

private:
    static constexpr int mixed = -1;

    int size() const { return static_cast<int>(order.size()); }
    static int middle(int from, int to) { return from + (to - from) / 2; }
    double along(int i, bool x) const { return x ? points[i].x : points[i].y; }

    void halve(int from, int to, bool x) {
        if (to - from < 2) return;
        const int mid = middle(from, to);
        std::nth_element(order.begin() + from, order.begin() + mid, order.begin() + to,
                         [&](int i, int j) { return along(i, x) < along(j, x); });
        halve(from, mid, !x);
        halve(mid + 1, to, !x);
    }

    int label(int from, int to) {
        const int mid = middle(from, to);
        int tree = treeOf[order[mid]];
        if (from < mid && label(from, mid) != tree) tree = mixed;
        if (mid + 1 < to && label(mid + 1, to) != tree) tree = mixed;
        return treeOfPart[mid] = tree;
    }

    void search(int from, int to, bool x, int i, TreeEdge &best) const {
        if (from >= to) return;
        const int mid = middle(from, to), j = order[mid];
        if (treeOfPart[mid] == treeOf[i]) return;
        if (treeOf[j] != treeOf[i])
            if (const double d = distance(points[i], points[j]); d < best.d)
                best = {std::min(i, j), std::max(i, j), d};
        const double beyond = along(i, x) - along(j, x);
        const bool left = beyond < 0;
        search(left ? from : mid + 1, left ? mid : to, !x, i, best);
        if (std::fabs(beyond) < best.d) search(left ? mid + 1 : from, left ? to : mid, !x, i, best);
    }

    const std::vector<Point> &points;
    std::vector<int> order, treeOf, treeOfPart;
};

// Boruvka's method: every tree takes the shortest edge to another one, until there is only one.
std::vector<TreeEdge> joinNearestTrees(const std::vector<Point> &points) {
    const int n = static_cast<int>(points.size());
    NeighbourSearch neighbours(points);
    std::vector<int> parent(n), roots(n);
    std::iota(parent.begin(), parent.end(), 0);
    std::vector<TreeEdge> edges;
    for (std::size_t before = 1; edges.size() != before;) { // until no tree found another
        before = edges.size();
        for (int i = 0; i < n; ++i) roots[i] = findroot(i, parent);
        neighbours.setTrees(roots);
        std::vector<TreeEdge> shortest(n, {0, 0, std::numeric_limits<double>::infinity()});
        for (int i = 0; i < n; ++i) neighbours.findShorter(i, shortest[roots[i]]);
        for (const TreeEdge &edge : shortest) {
            const int ri = findroot(edge.i, parent), rj = findroot(edge.j, parent);
            if (ri == rj) continue;
            parent[ri] = rj;
            edges.push_back(edge);
        }
    }
    sortEdges(edges);
    return edges;
}

} // namespace

std::vector<TreeEdge> spanningtree(const std::vector<Point> &points) {
    // Sorting the pairs of more points would keep the user waiting, for a tree of the same length.
    constexpr std::size_t sortable = 3000;
    if (points.size() > sortable) return joinNearestTrees(points);
    Tree tree = growTree(points);
    return tree.unique ? tree.edges : joinTrees(points);
}

} // namespace num
