// What tells how well the data support the unitary associations.
#pragma once

#include "stratigraphy/unitary/sequence.h"

namespace stratigraphy::unitary {

struct SectionPair {
    int section1, section2; // groups
    int common;             // taxa
    int percentage;         // of those in either, rounded down
};
// The least similar first; equally similar pairs in the order of their sections.
std::vector<SectionPair> sectionSimilarities(const Tmyarray &arr, num::Context &context);

struct Cooccurrence {
    int taxon1, taxon2;
    int together, apart; // sections that hold both, with and without overlap
    int horizon;         // with one overlap only: the lowest maximal horizon of taxon 1 in that section
};
std::vector<Cooccurrence> cooccurrences(const TaxonGraph &taxa, const num::TarrayI &horizons);

// The pairs of taxa that were observed in both orders, the later taxon as the lower.
std::vector<Edge> virtualEdges(const TaxonGraph &taxa);

int localities(const TaxonGraph &taxa, int taxon);

// [association][section]: 2 when a sample with the taxon belongs to that association alone, 1 when both
// merely hold the taxon, else 0.
num::TarrayII distribution(const Levels &levels, const NumberSets &uas, const TaxonGraph &taxa, int taxon);

// The sections in which a first or last appearance lies earliest and latest.
struct Diachronism {
    struct Place {
        Span uas;
        int section = 0; // none
    };
    Place earliest, latest;

    bool known() const { return earliest.section > 0; }
    int gap() const { return std::max(0, latest.uas.first - earliest.uas.last); }
};
enum class Appearance { First, Last };
Diachronism diachronism(const Levels &levels, const TaxonGraph &taxa, int taxon, Appearance appearance);

struct CliqueStatistics { // sums over its taxa or contradictions
    std::int64_t Z = 0;   // chordless cycles of four co-occurrences
    std::int64_t D = 0;   // associations in which the taxon is only inferred
    std::int64_t V = 0;   // virtual edges
    double C = 0;         // the weaker side's pairs times the ratio
};
num::Vector<CliqueStatistics> cliqueStatistics(const Cliques &cliques, const std::vector<contraT> &contralist,
                                               const TaxonGraph &taxa, const num::Matrix<Membership> &table,
                                               num::Context &context);

// Observed superpositions of a taxon that ends in association u and one that begins in the next.
int realArcs(const NumberSets &uas, const TaxonGraph &taxa, int u);

// D of association u and the one before: for each, the share of its taxa that the other lacks, summed.
double dissimilarity(const NumberSets &uas, int u);

// The taxa by their first association, then by their last; those in none at the end.
num::TarrayI uasort(const NumberSets &uas, int taxa);

} // namespace stratigraphy::unitary
