#include "numerics/statistics/covariances.h"

#include "numerics/linearalgebra/crossproducts.h"
#include "numerics/statistics/descriptive.h"

namespace num {

TarrayDD pairwiseCovariances(TarrayDD a) {
    const bool hasGaps = hasMissing(a);
    TarrayD means(a.columns());
    for (int j = 1; j <= a.columns(); ++j) means[j] = mean(a.column(j));

    // A gap becomes a deviation of 0, which adds nothing to any sum.
    TarrayDD known(hasGaps ? a.rows() : 0, a.columns());
    for (int i = 1; i <= a.rows(); ++i)
        for (int j = 1; j <= a.columns(); ++j) {
            const bool isKnown = !isMissing(a[i][j]);
            a[i][j] = isKnown ? a[i][j] - means[j] : 0;
            if (hasGaps) known[i][j] = isKnown;
        }

    TarrayDD covariances = crossProducts(a);
    const TarrayDD pairs = hasGaps ? crossProducts(known) : TarrayDD();
    for (int j = 1; j <= a.columns(); ++j)
        for (int k = 1; k <= a.columns(); ++k) {
            const double n = hasGaps ? pairs[j][k] : a.rows();
            covariances[j][k] = n < 2 ? missing : covariances[j][k] / (n - 1);
        }
    return covariances;
}

} // namespace num
