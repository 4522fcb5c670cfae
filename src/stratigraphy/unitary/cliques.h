// Maximal cliques of co-occurring taxa, their superpositions, and the contradictions and cycles among these.
#pragma once

#include "stratigraphy/unitary/taxongraph.h"

namespace stratigraphy::unitary {

struct Clique {
    QString levelabel; // of its horizon, with "*" when it has gained taxa
    NumberSet taxa;
    bool cherry = false;    // a dead end: nothing of the longest path lies below it, or nothing above
    bool notmerged = false; // into the longest path
    Span uas = {};          // where it would fit then
};
using Cliques = num::Vector<Clique>;

Cliques copyBGCtoBGE(const Levels &levels, const num::TarrayI &horizons); // each horizon as a clique
Cliques maximal_cliques(Cliques horizons, const TaxonGraph &taxa);

// Two cliques of which each has taxa below taxa of the other.
struct contraT {
    int cliq1, cliq2;     // i and j; i is the larger
    int ibelowj, jbelowi; // pairs of taxa

    double ratio() const { return double(std::min(ibelowj, jbelowi)) / std::max(ibelowj, jbelowi); }
};

struct contraarcT {
    int taxon1, taxon2; // of clique i, of clique j
    int value;          // the entry of BGD; negative when taxon1 is the upper one
};
std::vector<contraarcT> arcsOf(const contraT &contradiction, const Cliques &cliques, const TaxonGraph &taxa);

enum class Superposition : char { None, Contradictory, Simple, Hard };

struct CliqueGraph {
    num::Matrix<Superposition> BGF;  // [k][l]: how k lies below l
    num::TarrayI component;          // the same for cliques on a cycle of BGF
    OrderGraph BGG;                  // BGF without its cycles
    std::vector<contraT> contralist; // the most balanced first
    int inCycles = 0;
};

// A pair of taxa weighs the number of its sections plus one, and the heavier direction holds. Cycles lose
// their most evenly contradicted edges.
CliqueGraph makematrix_h(const Cliques &cliques, const TaxonGraph &taxa, num::Context &context);

} // namespace stratigraphy::unitary
