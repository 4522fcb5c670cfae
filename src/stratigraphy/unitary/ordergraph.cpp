#include "stratigraphy/unitary/ordergraph.h"

namespace stratigraphy::unitary {

namespace {

// What `next` leads to from v. The search ends as soon as it has met a vertex of `goal`.
NumberSet reached(const NumberSets &next, int v, const NumberSet &goal) {
    NumberSet found(next.size()), followed(next.size());
    found.add(v);
    for (NumberSet open = found; !open.empty(); open = found - followed)
        for (const int w : open) {
            found |= next[w];
            if (found.meets(goal)) return found;
            followed.add(w);
        }
    return found;
}

// For each vertex, the vertices on the longest path from the start to it; 0 when none leads there.
num::TarrayI setlengths(int start, const OrderGraph &graph, const num::TarrayI &order) {
    num::TarrayI lengths(graph.size());
    lengths[start] = 1;
    for (const int v : order)
        if (lengths[v] > 0)
            for (const int w : graph.above[v]) lengths[w] = std::max(lengths[w], lengths[v] + 1);
    return lengths;
}

int firstLargest(const num::TarrayI &values) {
    return static_cast<int>(std::max_element(values.begin(), values.end()) - values.begin()) + 1;
}

} // namespace

NumberSet OrderGraph::findsuccessors(int v) const { return reached(above, v, NumberSet(size())); }
NumberSet OrderGraph::findpredecessors(int v) const { return reached(below, v, NumberSet(size())); }

num::TarrayI strongComponents(const OrderGraph &graph) {
    num::TarrayI component(graph.size());
    for (int v = 1; v <= graph.size(); ++v)
        if (component[v] == 0)
            for (const int w : graph.findsuccessors(v) & graph.findpredecessors(v)) component[w] = v;
    return component;
}

num::TarrayI bottomUp(const OrderGraph &graph) {
    num::TarrayI order, waiting(graph.size());
    for (int v = 1; v <= graph.size(); ++v)
        if ((waiting[v] = graph.below[v].count()) == 0) order.push_back(v);
    for (int i = 1; i <= order.size(); ++i)
        for (const int w : graph.above[order[i]])
            if (--waiting[w] == 0) order.push_back(w);
    return order;
}

num::TarrayI maximumpath(const OrderGraph &graph) {
    const num::TarrayI order = bottomUp(graph);
    num::TarrayI ahead(graph.size());
    for (int i = order.size(); i >= 1; --i)
        for (const int w : graph.above[order[i]]) ahead[order[i]] = std::max(ahead[order[i]], ahead[w] + 1);

    const num::TarrayI place = setlengths(firstLargest(ahead), graph, order);
    const int end = firstLargest(place);
    num::TarrayI path(place[end], end);
    for (int p = path.size() - 1; p >= 1; --p)
        for (const int w : graph.below[path[p + 1]])
            if (place[w] == p) path[p] = w;
    return path;
}

// No cycle leaves what a search has reached in vain. Those vertices are set apart from the others, and edges
// between different parts need no search: so there are fewer whole searches than vertices.
void breakCycles(OrderGraph &graph, const std::vector<Edge> &edges, const num::Context &context) {
    num::TarrayI part(graph.size());
    int parts = 0;
    for (const auto [lower, upper] : edges) {
        if (part[lower] != part[upper]) continue;
        if (context.stopAsked()) return;
        const NumberSet found = reached(graph.above, upper, graph.below[lower]);
        if (found.meets(graph.below[lower])) {
            graph.unlink(lower, upper);
            continue;
        }
        ++parts;
        for (const int v : found)
            if (part[v] == part[lower]) part[v] = parts;
    }
}

} // namespace stratigraphy::unitary
