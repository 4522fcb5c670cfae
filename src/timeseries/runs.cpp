#include "timeseries/runs.h"

#include "numerics/distributions/distributions.h"
#include "numerics/resampling/repetition.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/vectors.h"

namespace timeseries {

namespace {

struct Tally {
    int terms = 0, positive = 0, runs = 0;
};

template <class IsPositive> Tally tally(int terms, IsPositive isPositive) {
    Tally result{terms, isPositive(1), 1};
    for (int i = 2; i <= terms; ++i) {
        result.positive += isPositive(i);
        result.runs += isPositive(i) != isPositive(i - 1);
    }
    return result;
}

// The mean number of runs up and down over all orders of x. A run ends at a value whose neighbours are both
// no larger, the first smaller, or both no smaller, the second larger.
double meanRunsUpAndDown(num::TarrayD x) {
    std::sort(x.begin(), x.end());
    const double n = x.size();
    double turns = 0;
    for (const double value : x) {
        const auto [first, last] = std::equal_range(x.begin(), x.end(), value);
        const double smaller = static_cast<double>(first - x.begin()),
                     larger = static_cast<double>(x.end() - last);
        turns += smaller * (n - larger - 2) + larger * (n - smaller - 2);
    }
    return 1 + turns / (n * (n - 1));
}

} // namespace

RunsTest runsTest(num::Values x, RunsOf terms, num::Task &task) {
    num::TarrayD values(x);
    const double threshold = terms == RunsOf::Deviations ? num::mean(x) + num::roundingError(x) : 0;
    const auto count = [&] {
        if (terms == RunsOf::Differences)
            return tally(x.size() - 1, [&](int i) { return values[i + 1] > values[i]; });
        return tally(x.size(), [&](int i) { return values[i] > threshold; });
    };
    const Tally observed = count();
    RunsTest result{.N1 = observed.terms - observed.positive, .N2 = observed.positive, .runs = observed.runs};

    const double n = x.size(), product = 2.0 * result.N1 * result.N2;
    result.expected = terms == RunsOf::Differences ? (2 * n - 1) / 3 : product / n + 1;
    double variance =
        terms == RunsOf::Differences ? (16 * n - 29) / 90 : product * (product - n) / (n * n * (n - 1));

    constexpr int shuffles = 9999;
    const double mean = terms == RunsOf::Differences ? meanRunsUpAndDown(values) : result.expected;
    double squares = 0;
    result.pShuffled = num::permutationp(shuffles, std::abs(result.runs - mean), 1e-9, task, [&] {
        num::shuffle(values, task.random(), 2);
        const double deviation = count().runs - mean;
        squares += deviation * deviation;
        return std::abs(deviation);
    });
    // The published moments are those of values that all differ. A few equal ones hardly move them.
    if (terms == RunsOf::Differences && std::abs(mean - result.expected) > 0.1 * std::sqrt(variance)) {
        result.expected = mean;
        variance = squares / shuffles;
    }
    if (variance > 0 && !num::allEqual(x)) {
        result.Z = (result.runs - result.expected) / std::sqrt(variance);
        result.p = num::pNormal(result.Z);
    }
    return result;
}

} // namespace timeseries
