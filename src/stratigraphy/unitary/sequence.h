// From the longest path of cliques to the sequence of unitary associations.
#pragma once

#include "stratigraphy/unitary/cliques.h"

namespace stratigraphy::unitary {

struct Sequence {
    NumberSets uas; // from the bottom
    int virtualEdges = 0;
};

// Merges the other cliques into those of `path`, or marks them and notes where they would fit. A clique is
// merged with the most similar one beside it when they share more than `threshold` percent of their taxa.
Sequence associationsAlong(const num::TarrayI &path, const OrderGraph &BGG, Cliques &cliques,
                           const TaxonGraph &taxa, int threshold);

// Gives each level the associations that hold all its taxa.
void correlate(Levels &levels, const NumberSets &uas);

// [association][section]: 2 when a sample belongs to it alone, 1 when it lies in the range of a sample that
// overlaps no narrower one, else 0.
num::TarrayII reproducibility(const Levels &levels, int associations, int sections);

struct Biozones {
    OrderGraph Bp;            // of two associations identified in one section
    std::vector<Edge> merges; // of an association off the longest path of Bp with the most similar one on it
};
Biozones reducebiozones(const num::TarrayII &BGL, const NumberSets &uas);

enum class Membership : char {
    Absent,
    Unmerged, // the taxon is in no association, but in an unmerged clique that would fit here
    Observed, // in a sample that belongs to this association alone
    Inferred
};

// [association][taxon]
num::Matrix<Membership> prepareUA(const NumberSets &uas, const Cliques &cliques, const Levels &levels,
                                  int taxa);

} // namespace stratigraphy::unitary
