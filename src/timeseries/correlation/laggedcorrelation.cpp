#include "timeseries/correlation/laggedcorrelation.h"

#include "numerics/linearalgebra/kernels.h"
#include "numerics/parallel.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/pearson.h"
#include "numerics/vectors.h"
#include "timeseries/series.h"

namespace timeseries {

namespace {

struct Stretch {
    int known = 0;
    double mean = 0, squares = 0;
};

// Element i is of the first i values, less `origin`. Welford's update gives equal values exactly no spread.
template <class Iterator> num::Vector<Stretch> growingStretches(Iterator first, Iterator end, double origin) {
    num::Vector<Stretch> stretches;
    for (Stretch stretch; first != end; ++first) {
        if (!num::isMissing(*first)) {
            const double value = *first - origin, deviation = value - stretch.mean;
            stretch.mean += deviation / ++stretch.known;
            stretch.squares += deviation * (value - stretch.mean);
        }
        stretches.push_back(stretch);
    }
    return stretches;
}

double persistence(num::Values x) {
    const int pairs = x.size() - 1;
    return num::pearson({x.begin(), pairs}, {x.begin() + 1, pairs}).r;
}

} // namespace

Autocorrelation autocorr(num::Values x, num::Context &context) {
    if (num::allEqual(x)) {
        context.fail(zeroVarianceInColumn);
        return {};
    }
    const int n = x.size(), lags = n / 2;
    const double origin = num::mean(x);
    const bool hasGaps = num::hasMissing(x);
    num::TarrayD y(n), known(n);
    for (int i = 1; i <= n; ++i) {
        known[i] = !num::isMissing(x[i]);
        y[i] = known[i] * (x[i] - origin);
    }
    const auto heads = growingStretches(x.begin(), x.end(), origin);
    const auto tails =
        growingStretches(std::reverse_iterator(x.end()), std::reverse_iterator(x.begin()), origin);

    const auto correlation = [&](int lag) {
        const Stretch &head = heads[n - lag], &tail = tails[n - lag];
        const auto sum = [&](num::Values a, num::Values b) {
            return num::dot(a.begin(), b.begin() + lag, n - lag);
        };
        const double pairs = hasGaps ? sum(known, known) : n - lag;
        if (pairs == 0 || !(head.squares > 0 && tail.squares > 0)) return num::missing;
        const double headSum = hasGaps ? sum(y, known) : pairs * head.mean;
        const double tailSum = hasGaps ? sum(known, y) : pairs * tail.mean;
        const double products = sum(y, y) - tail.mean * headSum - head.mean * (tailSum - pairs * tail.mean);
        return products / std::sqrt(head.squares) / std::sqrt(tail.squares);
    };
    Autocorrelation result{num::TarrayD(lags), num::TarrayD(lags)};
    num::inParallelBlocks(lags, 64, context, [&](int first, int last) {
        for (int k = first; k <= last; ++k) {
            result.r[k] = correlation(k - 1);
            result.confidence[k] = 1.96 / std::sqrt(n - (k - 1));
        }
    });
    return result;
}

CrossCorrelation crosscorr(num::Values x1, num::Values x2, int cn, num::Context &context) {
    if (persistence(x1) * persistence(x2) > 0.2) // more than a tenth of unrelated series has p < 0.05
        context.notice("Both series are autocorrelated, which makes p too small");
    CrossCorrelation result{cn, num::TarrayD(2 * cn + 1, 0), num::TarrayD(2 * cn + 1, 1)};
    num::inParallel(2 * cn + 1, context, [&](int k) {
        const int lag = k - 1 - cn, overlap = x1.size() - std::abs(lag);
        const num::Pearson test =
            num::pearson({x1.begin() + std::max(lag, 0), overlap}, {x2.begin() + std::max(-lag, 0), overlap});
        if (!std::isnan(test.r)) result.r[k] = test.r;
        if (!std::isnan(test.p)) result.p[k] = test.p;
    });
    return result;
}

} // namespace timeseries
