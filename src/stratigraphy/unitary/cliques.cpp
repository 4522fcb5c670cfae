#include "stratigraphy/unitary/cliques.h"

#include "numerics/parallel.h"

#include <numeric>

namespace stratigraphy::unitary {

namespace {

// The evidence for one clique, or taxon, lying below another.
struct Evidence {
    double weight = 0; // infinite with a hard superposition
    double pairs = 0;

    Evidence operator+(const Evidence &other) const { return {weight + other.weight, pairs + other.pairs}; }
};

num::Matrix<Evidence> weigh(const Cliques &cliques, const TaxonGraph &taxa, num::Context &context) {
    const int M = cliques.size();
    num::Vector<num::TarrayI> taxlist(M);
    for (int k = 1; k <= M; ++k)
        for (const int t : cliques[k].taxa) taxlist[k].push_back(t);

    num::Matrix<Evidence> evidence(M, M);
    num::inParallel(M, context, [&](int k) {
        num::Vector<Evidence> belowTaxon(taxa.size());
        for (const int x : taxlist[k])
            for (const int y : taxa.order.above[x]) {
                const int sections = taxa.BGD[x][y];
                belowTaxon[y] =
                    belowTaxon[y] + Evidence{sections == TaxonGraph::hard ? HUGE_VAL : sections + 1.0, 1};
            }
        for (int l = 1; l <= M; ++l)
            evidence[k][l] = std::transform_reduce(taxlist[l].begin(), taxlist[l].end(), Evidence(),
                                                   std::plus(), [&](int y) { return belowTaxon[y]; });
    });
    return evidence;
}

Superposition superposition(double below, double above) {
    if (below <= above) return Superposition::None;
    if (std::isinf(below)) return Superposition::Hard;
    return above == 0 ? Superposition::Simple : Superposition::Contradictory;
}

// The edges that lie on a cycle; the weakest first, hard ones last.
std::vector<Edge> edgesInCycles(const CliqueGraph &graph, const num::Matrix<Evidence> &evidence) {
    struct Rated {
        double ratio;
        Edge edge;
    };
    std::vector<Rated> rated;
    const auto rate = [&](int lower, int upper) {
        const Superposition kind = graph.BGF[lower][upper];
        if (kind == Superposition::None) return;
        const double ratio = evidence[upper][lower].weight / evidence[lower][upper].weight;
        rated.push_back({kind == Superposition::Hard ? -1 : ratio, {lower, upper}});
    };
    for (int a = 1; a <= evidence.rows(); ++a)
        for (int b = a + 1; b <= evidence.rows(); ++b)
            if (graph.component[a] == graph.component[b]) {
                rate(a, b);
                rate(b, a);
            }
    std::ranges::stable_sort(rated, std::greater(), &Rated::ratio);
    std::vector<Edge> edges;
    for (const Rated &item : rated) edges.push_back(item.edge);
    return edges;
}

// Counts the cliques in cycles, and breaks these.
void connexe(CliqueGraph &graph, const num::Matrix<Evidence> &evidence, const num::Context &context) {
    graph.component = strongComponents(graph.BGG);
    num::TarrayI members(evidence.rows());
    for (const int component : graph.component) ++members[component];
    for (const int count : members)
        if (count > 1) graph.inCycles += count;
    breakCycles(graph.BGG, edgesInCycles(graph, evidence), context);
}

} // namespace

Cliques copyBGCtoBGE(const Levels &levels, const num::TarrayI &horizons) {
    Cliques cliques;
    for (const int level : horizons) cliques.push_back({levels[level].levelabel, levels[level].taxa});
    return cliques;
}

Cliques maximal_cliques(Cliques horizons, const TaxonGraph &taxa) {
    std::ranges::stable_sort(horizons, std::greater(),
                             [](const Clique &clique) { return clique.taxa.count(); });
    NumberSets grown;
    for (const Clique &horizon : horizons) {
        NumberSet clique = horizon.taxa;
        for (int t = 1; t <= taxa.size(); ++t)
            if (clique.within(taxa.cooccurring[t])) clique.add(t);
        grown.push_back(clique);
    }
    Cliques cliques;
    for (const int k : maximalSets(grown))
        cliques.push_back({horizons[k].levelabel + (grown[k] == horizons[k].taxa ? "" : "*"), grown[k]});
    return cliques;
}

std::vector<contraarcT> arcsOf(const contraT &contradiction, const Cliques &cliques, const TaxonGraph &taxa) {
    std::vector<contraarcT> arcs;
    for (const int x : cliques[contradiction.cliq1].taxa)
        for (const int y : cliques[contradiction.cliq2].taxa) {
            if (taxa.BGD[x][y] > 0) arcs.push_back({x, y, taxa.BGD[x][y]});
            if (taxa.BGD[y][x] > 0) arcs.push_back({x, y, -taxa.BGD[y][x]});
        }
    return arcs;
}

CliqueGraph makematrix_h(const Cliques &cliques, const TaxonGraph &taxa, num::Context &context) {
    const int M = cliques.size();
    const num::Matrix<Evidence> evidence = weigh(cliques, taxa, context);
    CliqueGraph graph{num::Matrix<Superposition>(M, M), {}, OrderGraph(M), {}};
    for (int k = 1; k <= M; ++k)
        for (int l = 1; l <= M; ++l) {
            const Evidence &below = evidence[k][l], &above = evidence[l][k];
            graph.BGF[k][l] = superposition(below.weight, above.weight);
            if (graph.BGF[k][l] != Superposition::None) graph.BGG.link(k, l);
            if (k > l && below.pairs > 0 && above.pairs > 0)
                graph.contralist.push_back(
                    {k, l, static_cast<int>(below.pairs), static_cast<int>(above.pairs)});
        }
    std::ranges::stable_sort(graph.contralist, std::greater(), &contraT::ratio);
    connexe(graph, evidence, context);
    return graph;
}

} // namespace stratigraphy::unitary
