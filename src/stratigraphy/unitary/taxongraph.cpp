/*
 * Works out, for each two taxa, whether they meet or which lies below the other. The levels are
 * first reduced to one span per section and taxon; observe then fills BGDOrig a column at a time,
 * and the user's hard superpositions overwrite what was observed. Last, BGD is derived from
 * BGDOrig by treating opposite orders as co-occurrence, and the order graph and the co-occurrence
 * sets are read off it.
 */
#include "stratigraphy/unitary/taxongraph.h"

namespace stratigraphy::unitary {

namespace {

// [section][taxon]: the levels from its last appearance down to its first.
num::Matrix<Span> findfadlad(const Levels &levels, int numsections, int numspecies) {
    // Taxa without a level in a section keep an empty span.
    num::Matrix<Span> spans(numsections, numspecies);
    for (int level = 1; level <= levels.size(); ++level)
        for (const int t : levels[level].taxa) spans[levels[level].section][t].include(level);
    return spans;
}

// Fills the column of `upper`: how often each taxon lies below it.
void observe(const num::Matrix<Span> &spans, const Succession &succession, int upper, num::TarrayII &below) {
    const int taxa = spans.columns();
    num::TarrayI count(taxa), meetings(taxa);
    for (int section = 1; section <= spans.rows(); ++section) {
        // Level numbers grow downwards, so own.last is the lowest level of `upper`.
        const Span own = spans[section][upper];
        if (own.empty()) continue;
        for (int t = 1; t <= taxa; ++t) meetings[t] += overlap(own, spans[section][t]);
        // Covers the section itself and those tied to it by marker beds. A zero in firstBelow
        // means that nothing there is known to lie below. An absent taxon has first 0 and fails
        // the comparison, as level is at least 1.
        for (int other = 1; other <= spans.rows(); ++other)
            if (const int level = succession.firstBelow[own.last][other])
                for (int t = 1; t <= taxa; ++t) count[t] += spans[other][t].first >= level;
    }
    // One meeting outweighs all counts: a taxon below in three sections but met in a fourth gets
    // `together`, not 3.
    for (int t = 1; t <= taxa; ++t) below[t][upper] = meetings[t] ? TaxonGraph::together : count[t];
}

void hardsuperpositions(const QList<hardsupertaxT> &pairs, const QStringList &names, num::TarrayII &below) {
    const auto number = [&](const QString &name) {
        // indexOf gives -1 for an unknown name, which becomes 0 like an empty one. Of duplicated
        // names the first is taken.
        return name.isEmpty() ? 0 : static_cast<int>(names.indexOf(name)) + 1;
    };
    for (const hardsupertaxT &pair : pairs) {
        const int upper = number(pair.abovetaxon), lower = number(pair.belowtaxon);
        if (!upper || !lower || upper == lower) continue;
        below[lower][upper] = TaxonGraph::hard;
        // Clears what was observed the other way, since a count left here would later turn into
        // `together`. Two hard pairs that oppose each other both stay.
        if (below[upper][lower] != TaxonGraph::hard) below[upper][lower] = 0;
    }
}

} // namespace

TaxonGraph makematrix_A(const Levels &levels, const Succession &succession, const QStringList &names,
                        const QList<hardsupertaxT> &hardsupertaxlist) {
    const int N = static_cast<int>(names.size());
    TaxonGraph graph{num::TarrayII(N, N),
                     {},
                     NumberSets(N, NumberSet(N)),
                     OrderGraph(N),
                     findfadlad(levels, succession.firstBelow.columns(), N)};
    for (int t = 1; t <= N; ++t) observe(graph.levels, succession, t, graph.BGDOrig);
    // Must follow the loop, which writes whole columns.
    hardsuperpositions(hardsupertaxlist, names, graph.BGDOrig);

    graph.BGD = graph.BGDOrig;
    for (int i = 1; i <= N; ++i)
        for (int j = 1; j <= N; ++j) {
            // The opposite entry is read from BGDOrig because BGD[j][i] may already be changed.
            // With 3 one way and 1 the other, both entries become `together`, whichever comes
            // first.
            int &entry = graph.BGD[i][j];
            if (entry > 0 && entry != TaxonGraph::hard && graph.BGDOrig[j][i] > 0)
                entry = TaxonGraph::together;
            if (entry > 0) graph.order.link(i, j);
            // A taxon that is present meets itself, hence the test against the diagonal.
            if (entry == TaxonGraph::together && i != j) graph.cooccurring[i].add(j);
        }
    return graph;
}

} // namespace stratigraphy::unitary
