// The samples of the sections as Unitary Associations sees them: which taxa ranged through each, and which
// sample lies below which, within a section and across marker beds.
#pragma once

#include "document/handover.h"
#include "stratigraphy/unitary/numberset.h"

namespace stratigraphy::unitary {

struct markerT { // one of the two samples is named
    QString belowsample, abovesample, markername;
};

struct markerlinkT { // levels on the two sides of a marker bed
    int abovelevel, belowlevel;
};

struct levelT {
    int section; // among those that take part
    QString levelabel;
    NumberSet origtaxa; // found in the sample
    NumberSet taxa;     // with those found both above and below it
    Span uas = {};      // the associations that hold all its taxa
};

// Section by section, each from the top down.
using Levels = num::Vector<levelT>;

// A row is a sample, a column a taxon, present where the cell is above 0; group column 1 names the sections.
// `seclist`: the groups that take part.
Levels readLevels(const Tmyarray &arr, const num::TarrayI &seclist);

// No links, and the reason in `problem`, when one of the markers can't be used.
std::vector<markerlinkT> makemarkerlinklist(const Levels &levels, const QList<markerT> &markers,
                                            QString &problem);

void removeEndemicTaxa(Levels &levels, int taxa);

struct Succession {
    num::TarrayI topDown;     // every level after all that lie above it
    num::TarrayII firstBelow; // [level][section]: the highest level known to lie below it, or 0
};

// Nothing when the links form a cycle.
std::optional<Succession> succession(const Levels &levels, const std::vector<markerlinkT> &links);

void fillRanges(Levels &levels, const Succession &succession);

// The levels whose taxa no other level of the same section holds; of those, the ones that no other holds.
num::TarrayI local_maximal_horizons(const Levels &levels);
num::TarrayI residual_maximal_horizons(const Levels &levels, const num::TarrayI &local);

} // namespace stratigraphy::unitary
