/*
 * Copies the lower half of a square matrix to the upper one in squares of 32, and finds out
 * whether each pair of rows shares a known column.
 */
#include "numerics/distances/pairs.h"

#include "numerics/distances/rowbits.h"

namespace num {

void mirror(TarrayDD &dist) {
    constexpr int side = 32; // of the squares copied at a time, which fit the cache
    const int n = dist.rows();
    for (int top = 1; top <= n; top += side)
        for (int left = 1; left <= top; left += side)
            for (int i = top; i < std::min(top + side, n + 1); ++i)
                for (int j = left; j < std::min(left + side, i); ++j) dist[j][i] = dist[i][j];
}

bool everyPairShares(const TarrayDD &data, Context &context, const char *message) {
    // Without columns nothing can be shared, so only a matrix that has some skips the search when
    // no cell is missing.
    if (data.columns() > 0 && !hasMissing(data)) return true;
    const RowBits known(data, [](double x) { return !isMissing(x); });
    for (int i = 1; i <= data.rows(); ++i)
        for (int j = 1; j <= i; ++j)
            if (known.shared(i, known, j) == 0) {
                context.fail(message);
                return false;
            }
    return true;
}

} // namespace num
