/*
 * Computes z, p and two 95% intervals for one proportion, normal and exact.
 */
#include "univariate/proportion.h"

#include "numerics/numerics.h"

#include <cmath>

ProportionTest testProportion(double observed, int n, double hypothetical) {
    ProportionTest test;
    test.z = (observed - hypothetical) / std::sqrt(hypothetical * (1 - hypothetical) / n);
    test.p = num::pNormal(test.z);

    const double halfWidth = 1.96 * std::sqrt(observed * (1 - observed) / n);
    test.normal = {observed - halfWidth, observed + halfWidth};

    // The exact interval needs a whole count: 0.333 of 10 gives k = 3.
    const double N = n, k = std::nearbyint(N * observed); // Clopper-Pearson
    // With k = 0 the lower limit keeps its default, as the quantile would have zero degrees of
    // freedom.
    if (k > 0) test.exact.lower = 1 / (1 + (N - k + 1) / (k * num::finv(2 * k, 2 * (N - k + 1), 0.975)));
    test.exact.upper = k < N ? 1 / (1 + (N - k) / ((k + 1) * num::finv(2 * (k + 1), 2 * (N - k), 0.025))) : 1;
    return test;
}
