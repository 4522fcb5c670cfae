/*
 * Computes sums of products as dot products of rows. Columns are handled by transposing first, so
 * that each dot product runs along a row. groupSquares builds on this to split the variation of
 * grouped rows into a part within the groups and a part between them.
 */
#include "numerics/linearalgebra/crossproducts.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/linearalgebra/linear.h"
#include "numerics/statistics/centring.h"

#include <cmath>

namespace num {

TarrayDD rowProducts(const TarrayDD &a) {
    TarrayDD result(a.rows(), a.rows());
    const auto length = static_cast<std::size_t>(a.columns());
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= i; ++j) result[i][j] = result[j][i] = dot(a[i].begin(), a[j].begin(), length);
    return result;
}

TarrayDD rowProducts(const TarrayDD &a, const TarrayDD &b) {
    TarrayDD result(a.rows(), b.rows());
    const auto length = static_cast<std::size_t>(a.columns());
    for (int j = 1; j <= b.rows(); ++j)
        for (int i = 1; i <= a.rows(); ++i) result[i][j] = dot(a[i].begin(), b[j].begin(), length);
    return result;
}

TarrayDD crossProducts(const TarrayDD &a) { return rowProducts(transposed(a)); }

TarrayDD crossProducts(const TarrayDD &a, const TarrayDD &b) {
    return rowProducts(transposed(a), transposed(b));
}

GroupSquares groupSquares(const TarrayDD &a, View<const int> groupnums, int ngroups) {
    GroupSquares result;
    result.counts = TarrayI(ngroups);
    TarrayI grouped(a.rows());
    for (int i = 1; i <= a.rows(); ++i) {
        if (groupnums[i] < 1 || groupnums[i] > ngroups) continue;
        // Puts all rows that have a group into a single group 1 and leaves the others at 0, so
        // that groupMeans yields the overall mean.
        grouped[i] = 1;
        ++result.counts[groupnums[i]];
        ++result.rows;
    }
    result.mean = TarrayD(groupMeans(a, grouped, 1)[1]);
    result.means = groupMeans(a, groupnums, ngroups);
    result.within = crossProducts(centredWithinGroups(a, groupnums, ngroups));

    TarrayDD weighted = result.means;
    // The root makes each product carry the full count: two groups of 4 with means 1 and 3 become
    // -2 and 2, and B is 8.
    for (int g = 1; g <= ngroups; ++g)
        for (int j = 1; j <= a.columns(); ++j)
            weighted[g][j] = std::sqrt(result.counts[g]) * (weighted[g][j] - result.mean[j]);
    result.between = crossProducts(weighted);
    return result;
}

} // namespace num
