/*
 * Factors a matrix row by row within its own lower triangle, leaving the elements above the
 * diagonal alone, and solves triangular systems with the factor.
 */
#include "numerics/linearalgebra/cholesky.h"

#include <cmath>

namespace num {

bool cholesky(TarrayDD &a) {
    for (int i = 1; i <= a.rows(); ++i) {
        const MutableValues row = a[i];
        for (int j = 1; j <= i; ++j) {
            const Values other = a[j];
            double rest = row[j];
            for (int k = 1; k < j; ++k) rest -= row[k] * other[k];
            // Rows (4, 2) and (2, 5) give the factors 2, then 1 and 2. On failure the rows done so
            // far stay changed.
            if (j < i)
                row[j] = rest / other[j];
            else if (rest > 0)
                row[i] = std::sqrt(rest);
            else
                return false;
        }
    }
    return true;
}

void forwardSubstitute(const TarrayDD &factor, MutableValues b) {
    for (int i = 1; i <= b.size(); ++i) {
        const Values row = factor[i];
        double rest = b[i];
        for (int k = 1; k < i; ++k) rest -= row[k] * b[k];
        b[i] = rest / row[i];
    }
}

} // namespace num
