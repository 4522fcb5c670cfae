/*
 * Checks a table's totals, turns the table into standardised residuals and decomposes these to get
 * the axes. The check has to come first, because the later steps divide by the grand total and by
 * the roots of the row and column shares. A refused table, a failed decomposition and a table
 * without a first axis all give an empty result, so a caller can't count on eigenvalues being
 * there.
 */
#include "ordination/correspondence.h"

#include "numerics/linearalgebra/linear.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/subarrays.h"
#include "ordination/axes.h"
#include "ordination/matrices.h"

namespace ordination {

using num::TarrayD;
using num::TarrayDD;

namespace {

TarrayD rootsOfShares(TarrayD totals, double all) {
    for (double &total : totals) total /= all;
    return squareRoots(std::move(totals));
}

// Gives the first reason to refuse the table, or null. Once negative totals are ruled out, a grand
// total of 0 means that all rows are zero, not that they cancel out. Negative cells pass as long
// as no total falls below 0.
const char *refusal(const TableTotals &totals) {
    const auto holds = [](const TarrayD &sums, auto test) { return std::ranges::any_of(sums, test); };
    const auto negative = [](double sum) { return sum < 0; };
    const auto zero = [](double sum) { return sum == 0; };
    if (holds(totals.rows, negative)) return "Matrix contains rows with a negative total";
    if (holds(totals.columns, negative)) return "Matrix contains columns with a negative total";
    if (totals.all == 0) return "Matrix is all zero";
    if (holds(totals.rows, zero)) return "Matrix contains all-zero rows";
    if (holds(totals.columns, zero)) return "Matrix contains all-zero columns";
    return nullptr;
}

} // namespace

TableTotals::TableTotals(const TarrayDD &table) : rows(table.rows()), columns(table.columns()) {
    for (int i = 1; i <= table.rows(); ++i) {
        for (int j = 1; j <= table.columns(); ++j) {
            rows[i] += table[i][j];
            columns[j] += table[i][j];
        }
        all += rows[i];
    }
}

TableResiduals::TableResiduals(const TarrayDD &table, const TableTotals &totals)
    : rowRoots(rootsOfShares(totals.rows, totals.all)),
      columnRoots(rootsOfShares(totals.columns, totals.all)),
      residuals(table.rows(), table.columns()) {
    for (int i = 1; i <= table.rows(); ++i)
        for (int j = 1; j <= table.columns(); ++j) {
            // For the table {2, 0}, {0, 2} each root of a mass is sqrt(0.5), so root is 0.5 and
            // the residuals are 0.5 and -0.5.
            const double root = rowRoots[i] * columnRoots[j];
            residuals[i][j] = table[i][j] / totals.all / root - root;
        }
}

Correspondence analyseCorrespondence(const TarrayDD &table, num::Context &context) {
    const TableTotals totals(table);
    if (const char *reason = refusal(totals)) {
        context.fail(reason);
        return {};
    }
    TableResiduals chi(table, totals);
    // The decomposition gets the longer side as its rows. A wide table goes in transposed, so u
    // and v change places afterwards.
    const bool wide = table.columns() > table.rows();
    TarrayDD u = wide ? num::transposed(chi.residuals) : std::move(chi.residuals), v;
    TarrayD singular;
    if (!num::svdcmp(u, singular, v, context)) return {};
    num::svdsort(u, v, singular);
    if (wide) std::swap(u, v);

    // Taking out the expected shares costs one dimension: a 5 by 3 table has 2 axes.
    const int axes = singular.size() - 1;
    Correspondence result;
    TarrayD exists(axes);
    for (int k = 1; k <= axes; ++k) {
        const double eigenvalue = singular[k] * singular[k];
        // 1 or 0, used as a factor below, so that noise becomes exactly 0 in the eigenvalues and
        // in the coordinates alike.
        exists[k] = eigenvalue >= negligibleInertia;
        result.eigenvalues.push_back(exists[k] * eigenvalue);
    }
    if (result.eigenvalues[1] == 0) {
        context.fail(degenerateMatrix);
        return {};
    }
    const auto standard = [&](const TarrayDD &vectors, const TarrayD &roots) {
        return scaledRows(scaledColumns(num::columnsFrom(vectors, 1, axes), exists), reciprocals(roots));
    };
    result.rows = standard(u, chi.rowRoots);
    result.columns = standard(v, chi.columnRoots);
    return result;
}

} // namespace ordination
