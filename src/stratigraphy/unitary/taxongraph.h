// The biostratigraphic graph: for each two taxa, whether they co-occur or which was observed below the other.
#pragma once

#include "stratigraphy/unitary/levels.h"
#include "stratigraphy/unitary/ordergraph.h"

#include <limits>

namespace stratigraphy::unitary {

struct hardsupertaxT {
    QString abovetaxon, belowtaxon;
};

struct TaxonGraph {
    static constexpr int together = -1, hard = std::numeric_limits<int>::max();

    // [i][j]: in how many sections, or pairs of sections joined by marker beds, i lies wholly below j;
    // `together` when they meet in some section; `hard` when the user has put i below j.
    num::TarrayII BGDOrig;
    num::TarrayII BGD; // the same, but two taxa observed in both orders are `together` too

    NumberSets cooccurring; // for each taxon, the others that are `together` with it in BGD
    OrderGraph order;       // the entries of BGD above 0

    num::Matrix<Span> levels; // [section][taxon]: from its highest level to its lowest

    int size() const { return BGD.rows(); }
    bool contradicted(int i, int j) const { return BGDOrig[i][j] > 0 && BGD[i][j] == together; }
};

inline bool overlap(Span a, Span b) { return a.first && b.first && a.first <= b.last && b.first <= a.last; }

// Hard superpositions with a name that is not among `names` are left out.
TaxonGraph makematrix_A(const Levels &levels, const Succession &succession, const QStringList &names,
                        const QList<hardsupertaxT> &hardsupertaxlist);

} // namespace stratigraphy::unitary
