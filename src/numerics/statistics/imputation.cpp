/*
 * Fills missing cells by repeated low-rank approximation. The positions are collected once; each
 * pass then centres the columns, decomposes the matrix, rebuilds the listed cells from two
 * components and writes them into a, where the next pass reads them. Known cells are never
 * written. A failure after the first pass leaves the estimates so far in a.
 */
#include "numerics/statistics/imputation.h"

#include "numerics/linearalgebra/svd.h"
#include "numerics/statistics/descriptive.h"

#include <cmath>
#include <vector>

namespace num {

bool iterate_missing(TarrayDD &a, bool standardised, Context &context) {
    constexpr int maximumPasses = 101;
    constexpr double negligibleChange = 1e-6; // in standard deviations, so that units don't decide

    struct Cell {
        int i, j;
        double value;
    };
    std::vector<Cell> cells;
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j)
            if (isMissing(a[i][j])) cells.push_back({i, j, 0});
    if (cells.empty()) return true;
    TarrayD deviations(a.columns());
    // Taken before anything is filled in, so the yardstick for convergence stays the same in all
    // passes.
    for (int j = 1; j <= a.columns(); ++j) deviations[j] = stdev(a.column(j));

    for (int pass = 1; pass <= maximumPasses; ++pass) {
        TarrayD centre(a.columns()), unit(a.columns(), 1);
        TarrayDD u(a.rows(), a.columns());
        for (int j = 1; j <= a.columns(); ++j) {
            const TarrayD column = a.column(j);
            centre[j] = mean(column);
            if (standardised) unit[j] = stdev(column);
            if (unit[j] == 0) {
                context.fail("Zero stdev in column");
                return false;
            }
            // Only the first pass still meets missing cells; 0 places them at the column mean.
            for (int i = 1; i <= a.rows(); ++i)
                u[i][j] = isMissing(column[i]) ? 0 : (column[i] - centre[j]) / unit[j];
        }

        TarrayD w;
        TarrayDD v;
        if (!svdthin(u, w, v, context)) return false;
        svdsort(u, v, w);

        double change = 0;
        for (Cell &cell : cells) {
            const auto &[i, j, previous] = cell;
            // Needs at least two columns, and the components sorted by svdsort.
            const double z = u[i][1] * w[1] * v[j][1] + u[i][2] * w[2] * v[j][2];
            const double value = z * unit[j] + centre[j];
            // previous refers to cell.value itself, so the change must be added up before the
            // assignment below.
            if (deviations[j] > 0) change += std::pow((value - previous) / deviations[j], 2);
            a[i][j] = cell.value = value;
        }
        if (std::sqrt(change) < negligibleChange) break;
    }
    return true;
}

} // namespace num
