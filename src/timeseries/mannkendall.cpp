/*
 * Tests a series for a steady rise or fall by Kendall's score S against evenly spaced times. Up to
 * 10 values p comes from counting orders, beyond that from a normal approximation. A constant
 * series is refused first, since its variance of S would be 0.
 */
#include "timeseries/mannkendall.h"

#include "numerics/distributions/distributions.h"
#include "numerics/sorting.h"
#include "numerics/statistics/pairwisetests.h"
#include "numerics/statistics/rankcorrelation.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"
#include "timeseries/spectral/rednoise.h"

#include <cmath>

namespace timeseries {

namespace {

// P(S >= s) for n distinct values in random order.
double upperTail(int n, std::int64_t s) {
    std::vector<double> shares{1}; // by the number of pairs in descending order
    for (int size = 2; size <= n; ++size) {
        std::vector<double> next(shares.size() + size - 1);
        // The new value forms 0 to size - 1 descending pairs with the earlier ones, all equally
        // likely. For n = 3 the shares grow from {1} over {1/2, 1/2} to {1/6, 2/6, 2/6, 1/6}.
        for (std::size_t pairs = 0; pairs < shares.size(); ++pairs)
            for (int added = 0; added < size; ++added) next[pairs + added] += shares[pairs] / size;
        shares = std::move(next);
    }
    double p = 0;
    // S is the number of pairs less twice the descending ones. For n = 3 and s = 3 only 0
    // descending pairs qualify, so p = 1/6, rounded to 0.167.
    for (int pairs = 0; n * (n - 1) / 2 - 2 * pairs >= s; ++pairs) p += shares[pairs];
    const double scale = p >= 0.01 ? 1000 : 10000;
    return std::round(p * scale) / scale;
}

// Each run of t equal values takes its term off. For 1, 2, 2 that is 3.67 - 1 = 2.67; a run of one
// takes off 0. Sorting brings equal values together.
double varianceOfS(num::TarrayD x) {
    const auto term = [](double t) { return t * (t - 1) * (2 * t + 5) / 18; };
    std::ranges::sort(x);
    double variance = term(x.size());
    for (const double *tie = x.begin(); tie != x.end();) {
        const double *next = std::upper_bound<const double *>(tie, x.end(), *tie);
        variance -= term(double(next - tie));
        tie = next;
    }
    return variance;
}

// Of ranks, so that a curved trend doesn't look like correlation. The first 10,000 values show it.
bool isCorrelatedBeyondTrend(num::Values x) {
    num::Context context; // ranks without any scatter are no failure
    return redness(num::ranks(x.head(std::min(x.size(), 10'000))).rank, context) > 0;
}

} // namespace

MannKendall mannKendall(num::Values x, num::Context &context) {
    if (num::allEqual(x)) {
        context.fail(zeroVarianceInColumn);
        return {};
    }
    MannKendall test{.S = num::kendl1(num::evenSteps(1, x.size()), x).score};
    if (x.size() <= 10) {
        test.p = upperTail(x.size(), std::abs(test.S));
    } else {
        // Without ties S moves in steps of 2, so half a step is taken off to suit the continuous
        // normal curve. The direction of the trend remains only in S.
        test.Z = double(std::abs(test.S) - 1) / std::sqrt(varianceOfS(num::TarrayD(x)));
        test.p = num::pNormal(test.Z);
    }
    if (test.p < num::significanceLevel && isCorrelatedBeyondTrend(x))
        context.notice("Neighbouring values are correlated beyond the trend, which makes p too small");
    return test;
}

} // namespace timeseries
