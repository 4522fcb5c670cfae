// Unitary Associations (Guex 1991; Savary & Guex 1999): the sequence of maximal sets of taxa that lived
// together, from the samples of several sections, and the correlation of every sample with it.
#pragma once

#include "numerics/task.h"
#include "stratigraphy/unitary/statistics.h"

namespace stratigraphy::unitary {

struct Options {
    num::TarrayI seclist; // the groups that take part, ascending
    bool nullEndemic = false;
    bool skipMaxCliques = false;
    int mergeThreshold = 0; // percent
    QList<markerT> markerlist = {};
    QList<hardsupertaxT> hardsupertaxlist = {};
};

// What the stages have found, up to the one that ended the computation.
struct Result {
    QStringList errors;
    QStringList taxonnames;
    num::TarrayI seclist;

    Levels BGA;            // the samples
    num::TarrayI BGB, BGC; // the levels that are local and residual maximal horizons
    TaxonGraph taxa;
    Cliques BGE; // maximal cliques
    CliqueGraph cliques;
    num::TarrayI pathmax; // the longest path of cliques, from the bottom

    NumberSets BGI; // the associations, from the bottom; none after an early end
    int virtualEdges = 0;
    num::TarrayII BGL; // reproducibility
    Biozones biozones;
    num::Matrix<Membership> uar2; // the range chart

    std::vector<Cooccurrence> cooccurrences;
    num::Vector<CliqueStatistics> statistics;

    const QString &taxonname(int taxon) const { return taxonnames[taxon - 1]; }
};

Result compute(const Tmyarray &arr, const Options &options, num::Task &task);

} // namespace stratigraphy::unitary
