/*
 * Correlates a series with itself or with another at many lags, computed in parallel. pearsonAt
 * handles one lag by cutting out the overlapping stretches, and serves crosscorr and series with
 * gaps. For a series without gaps, autocorr takes completeCorrelations instead, which prepares
 * means and sums of squares for every length of stretch once and leaves just a dot product per
 * lag.
 */
#include "timeseries/correlation/laggedcorrelation.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/pearson.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"

namespace timeseries {

namespace {

// Of the stretches that overlap when the second series leads by this lag.
num::Pearson pearsonAt(int lag, num::Values x1, num::Values x2) {
    const int overlap = x1.size() - std::abs(lag);
    // A positive lag skips the start of x1, a negative one that of x2. With 10 values and lag 2,
    // elements 3 to 10 of x1 meet 1 to 8 of x2.
    return num::pearson({x1.begin() + std::max(lag, 0), overlap}, {x2.begin() + std::max(-lag, 0), overlap});
}

// `squares` is the sum of squared deviations from `mean`, not divided by the count.
struct Stretch {
    int count = 0;
    double mean = 0, squares = 0;
};

// Element i is of the first i values, less `origin`. Welford's update gives equal values exactly no spread.
template <class Iterator> num::Vector<Stretch> growingStretches(Iterator first, Iterator end, double origin) {
    num::Vector<Stretch> stretches;
    for (Stretch stretch; first != end; ++first) {
        // The deviation is from the old mean, while the sum of squares below multiplies it by that
        // from the new one; the order of the updates matters.
        const double value = *first - origin, deviation = value - stretch.mean;
        stretch.mean += deviation / ++stretch.count;
        stretch.squares += deviation * (value - stretch.mean);
        stretches.push_back(stretch);
    }
    return stretches;
}

// What pearsonAt gives for a series without gaps, several times faster.
num::TarrayD completeCorrelations(num::Values x, int lags, num::Context &context) {
    const int n = x.size();
    // Shifting a series doesn't change its correlation, but values near 0 lose less to rounding.
    const double origin = num::mean(x);
    const num::TarrayD y = num::less(x, origin);
    const auto heads = growingStretches(x.begin(), x.end(), origin);
    // Reversed iterators make element i the stretch of the last i values.
    const auto tails =
        growingStretches(std::reverse_iterator(x.end()), std::reverse_iterator(x.begin()), origin);

    num::TarrayD r(lags, num::missing);
    num::inParallelBlocks(lags, 64, context, [&](int first, int last) {
        for (int k = first; k <= last; ++k) {
            // Example: 10 values at lag 3 leave 7 pairs, of the first 7 values with the last 7.
            const int lag = k - 1, pairs = n - lag;
            const Stretch &head = heads[pairs], &tail = tails[pairs];
            // Without spread the division below would be by zero, so r stays missing.
            if (!(head.squares > 0 && tail.squares > 0)) continue;
            // The sum of products less pairs times both means is the sum of products of the
            // deviations.
            const double products =
                num::dot(y.begin(), y.begin() + lag, pairs) - tail.mean * (pairs * head.mean);
            // Dividing by one root after the other keeps the product of the two sums from
            // overflowing.
            r[k] = products / std::sqrt(head.squares) / std::sqrt(tail.squares);
        }
    });
    return r;
}

} // namespace

Autocorrelation autocorr(num::Values x, num::Context &context) {
    if (num::allEqual(x)) {
        context.fail(zeroVarianceInColumn);
        return {};
    }
    const int n = x.size(), lags = n / 2;
    Autocorrelation result{num::TarrayD(lags, num::missing), num::TarrayD(lags, num::missing)};
    // Fewer pairs widen the limit: 100 give 0.196, 25 give 0.392.
    const auto limit = [](int pairs) { return 1.96 / std::sqrt(pairs); };
    // With gaps the complete pairs differ from lag to lag, so the prepared stretches wouldn't fit
    // them.
    if (!num::hasMissing(x)) {
        result.r = completeCorrelations(x, lags, context);
        for (int k = 1; k <= lags; ++k) result.confidence[k] = limit(n - (k - 1));
        return result;
    }
    num::inParallel(lags, context, [&](int k) {
        const num::Pearson test = pearsonAt(k - 1, x, x);
        if (!std::isnan(test.r)) result.r[k] = test.r;
        if (test.n > 0) result.confidence[k] = limit(test.n);
    });
    return result;
}

CrossCorrelation crosscorr(num::Values x1, num::Values x2, int cn, num::Context &context) {
    // Above this, more than a tenth of unrelated series has p < 0.05.
    if (pearsonAt(1, x1, x1).r * pearsonAt(1, x2, x2).r > 0.2)
        context.notice("Both series are autocorrelated, which makes p too small");
    // Starts with no correlation and p = 1, which stay wherever the test gives no number.
    CrossCorrelation result{cn, num::TarrayD(2 * cn + 1, 0), num::TarrayD(2 * cn + 1, 1)};
    num::inParallel(2 * cn + 1, context, [&](int k) {
        // Element k is lag k - 1 - cn: with cn = 20, element 21 is lag 0.
        const num::Pearson test = pearsonAt(k - 1 - cn, x1, x2);
        if (!std::isnan(test.r)) result.r[k] = test.r;
        if (!std::isnan(test.p)) result.p[k] = test.p;
    });
    return result;
}

} // namespace timeseries
