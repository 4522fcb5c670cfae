/*
 * Tests one proportion against a hypothetical value and gives its normal and exact intervals.
 */
#include "univariate/counts/proportion.h"

#include "numerics/distributions/distributions.h"
#include "numerics/distributions/quantiles.h"

#include <cmath>

namespace univariate {

// At k = 0 or k = n one F quantile would have zero degrees of freedom, so that limit is set
// directly to 0 or 1.
num::Interval exactProportionInterval(double k, double n) {
    return {k > 0 ? 1 / (1 + (n - k + 1) / (k * num::finv(2 * k, 2 * (n - k + 1), 0.975))) : 0,
            k < n ? 1 / (1 + (n - k) / ((k + 1) * num::finv(2 * (k + 1), 2 * (n - k), 0.025))) : 1};
}

ProportionTest testProportion(double observed, int n, double hypothetical) {
    ProportionTest test;
    // The test takes its variance from the hypothetical proportion, the normal interval below from
    // the observed one.
    test.z = (observed - hypothetical) / std::sqrt(hypothetical * (1 - hypothetical) / n);
    test.p = num::pNormal(test.z);

    const double halfWidth = 1.96 * std::sqrt(observed * (1 - observed) / n);
    test.normal = {observed - halfWidth, observed + halfWidth};

    test.exact = exactProportionInterval(std::nearbyint(n * observed), n);
    return test;
}

} // namespace univariate
