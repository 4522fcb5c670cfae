// The graphs of a complete computation. On a circle, the two halves of a superposition differ in their
// dashes.
#pragma once

#include "graphics/graphmodel.h"
#include "stratigraphy/unitary/unitary.h"

namespace stratigraphy::unitary {

struct CliqueEdges {
    int only; // the clique whose edges are drawn; 0 for all
    bool hard, simple, contradictory, cycles;
};
void graphcliqplot(grcontext &g, const CliqueGraph &cliques, const CliqueEdges &show);

void graphreproplot(grcontext &g, const Biozones &biozones, bool superpositions, bool merges);

struct TaxonEdges {
    int only;
    bool names, cooccurrences, superpositions;
    bool cycles; // of superpositions
    bool s3;     // two taxa that co-occur, with a third between them
};
void graphbioplot(grcontext &g, const TaxonGraph &taxa, const QStringList &names, const TaxonEdges &show);

// Of the picture, so that every name has its place.
int heightfornames(const grcontext &g, int taxa);

void cumulplot(grcontext &g, const NumberSets &uas);

// The taxa of clique i in a row below those of clique j.
void contradictionplot(grcontext &g, const std::vector<contraarcT> &arcs, const QStringList &names,
                       bool withNames, bool withValues);

QString reproducibilityText(const contraarcT &arc);

} // namespace stratigraphy::unitary
