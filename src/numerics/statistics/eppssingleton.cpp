/*
 * Compares two samples through their empirical characteristic functions at two points. The pooled
 * spread sets the scale of those points, characteristic turns each sample into four rows of
 * cosines and sines, and the differences of the row means, weighed by the pseudo-inverse of their
 * covariance, give w2 and its chi-square p.
 */
#include "numerics/statistics/eppssingleton.h"

#include "numerics/distributions/distributions.h"
#include "numerics/linearalgebra/svd.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/twosample.h"

#include <cmath>

namespace num {

namespace {

double semiInterquartileRange(Values x, Values y) {
    TarrayD v = pooled(x, y);
    heapsort(v);
    // With 10 values k1 = 2 and k3 = 7, so elements 2, 3 and 6, 7 are averaged. Below 4 values k1
    // would be 0, outside the array; the caller rules that out.
    const int k1 = v.size() / 4, k3 = v.size() - (v.size() + 3) / 4; // floor of 1/4 and 3/4
    return ((v[k3 - 1] + v[k3]) / 2 - (v[k1] + v[k1 + 1]) / 2) / 2;
}

// A row for the real and the imaginary part of the characteristic function at t and at 2 t.
TarrayDD characteristic(Values x, double t) {
    TarrayDD g(4, x.size());
    for (int i = 1; i <= x.size(); ++i) {
        g[1][i] = std::cos(t * x[i]);
        g[2][i] = std::sin(t * x[i]);
        g[3][i] = std::cos(2 * t * x[i]);
        g[4][i] = std::sin(2 * t * x[i]);
    }
    return g;
}

} // namespace

std::optional<EppsSingleton> eppssingleton(Values x, Values y) {
    const double n1 = x.size(), n2 = y.size(), N = n1 + n2;
    if (N < 4 || n1 == 0 || n2 == 0) return {};
    const double scale = semiInterquartileRange(x, y);
    if (!(scale > 0)) return {};

    const TarrayDD g1 = characteristic(x, 0.4 / scale), g2 = characteristic(y, 0.4 / scale);
    TarrayDD S(4, 4), Sinv;
    TarrayD difference(4);
    for (int i = 1; i <= 4; ++i) {
        difference[i] = mean(g1[i]) - mean(g2[i]);
        for (int j = 1; j <= 4; ++j)
            S[i][j] = N / n1 * covariance(g1[i], g1[j]) * (n1 - 1) / n1
                    + N / n2 * covariance(g2[i], g2[j]) * (n2 - 1) / n2;
    }
    // The rank of S becomes the degrees of freedom, fewer than 4 when rows depend on each other.
    int rank = 0;
    Context unreported;
    if (!pinverse(S, Sinv, rank, unreported) || rank == 0) return {};

    EppsSingleton result;
    for (int i = 1; i <= 4; ++i)
        for (int j = 1; j <= 4; ++j) result.w2 += N * difference[i] * Sinv[i][j] * difference[j];
    // With 20 values in each sample the divisor is about 1.31.
    if (n1 < 25 && n2 < 25)
        result.w2 /= 1 + std::pow(N, -0.45) + 10.1 * (std::pow(n1, -1.7) + std::pow(n2, -1.7));
    result.p = pChiSquare(result.w2, rank);
    return result;
}

} // namespace num
