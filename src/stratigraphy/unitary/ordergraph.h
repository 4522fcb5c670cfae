// A directed graph of what lies directly above what: levels, taxa, cliques or associations, numbered from 1.
#pragma once

#include "numerics/context.h"
#include "stratigraphy/unitary/numberset.h"

namespace stratigraphy::unitary {

struct OrderGraph {
    OrderGraph() = default;
    explicit OrderGraph(int n) : above(n, NumberSet(n)), below(above) {}

    int size() const { return above.size(); }
    void link(int lower, int upper) {
        above[lower].add(upper);
        below[upper].add(lower);
    }
    void unlink(int lower, int upper) {
        above[lower].remove(upper);
        below[upper].remove(lower);
    }

    // The vertices reached through any number of edges, with v itself.
    NumberSet findsuccessors(int v) const;
    NumberSet findpredecessors(int v) const;

    NumberSets above, below;
};

// A number for each vertex, the same for those that lie on a cycle together.
num::TarrayI strongComponents(const OrderGraph &graph);

// Every vertex after all that lie below it; without those on or above a cycle.
num::TarrayI bottomUp(const OrderGraph &graph);

// The longest path of a graph without cycles, from the bottom. Among equally long paths the one with the
// first start, then with the first end, then from the end backwards with the last vertices.
num::TarrayI maximumpath(const OrderGraph &graph);

struct Edge {
    int lower, upper;
};

// Drops, in this order, each of the edges that still lies on a cycle.
void breakCycles(OrderGraph &graph, const std::vector<Edge> &edges, const num::Context &context);

} // namespace stratigraphy::unitary
