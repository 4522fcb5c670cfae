// Correspondence analysis (Benzécri 1973; Greenacre 1984) by the singular values of the standardised
// residuals. The eigenvalues add up to chi-square over the table's total.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

namespace ordination {

// An inertia below this is the rounding noise of proportional rows.
inline constexpr double negligibleInertia = 1e-24;

struct TableTotals {
    explicit TableTotals(const num::TarrayDD &table);

    num::TarrayD rows, columns;
    double all = 0;
};

// A table all of whose totals are positive, as correspondence analyses see it.
struct TableResiduals {
    TableResiduals(const num::TarrayDD &table, const TableTotals &totals);

    num::TarrayD rowRoots, columnRoots; // of the masses: the totals' shares of the whole
    num::TarrayDD residuals;            // (share - expected share) / sqrt(expected share)
};

struct Correspondence {
    num::TarrayD eigenvalues; // one less than rows or columns, descending
    // Standard coordinates, 0 on an axis of eigenvalue 0. Times the roots of the eigenvalues they are the
    // principal ones.
    num::TarrayDD rows, columns;
};

Correspondence analyseCorrespondence(const num::TarrayDD &table, num::Context &context);

} // namespace ordination
