/*
 * Describes each sample by its statistics, with bootstrap limits if replicates are asked for. A
 * sample is sorted first; its point values come from statistics, and the same function is applied
 * to each bootstrap sample and, for BCa limits, to the sample with one value left out at a time.
 * The results are matched by index to the fields listed in `resampled`. Sum and standard error are
 * derived at the end, when the limits are known.
 */
#include "univariate/summary.h"

#include "numerics/resampling/bootstrap.h"
#include "numerics/resampling/repetition.h"
#include "numerics/sorting.h"
#include "numerics/statistics/descriptive.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace univariate {

namespace {

using num::TarrayD;
using num::Values;

// The statistics that are resampled; sum and standard error follow from the mean and the variance.
constexpr std::array resampled{
    &Summary::mean,         &Summary::stdev,    &Summary::variance, &Summary::median,  &Summary::percentile25,
    &Summary::percentile75, &Summary::skewness, &Summary::kurtosis, &Summary::geomean, &Summary::cv};
using Statistics = std::array<double, resampled.size()>;

// The values must be ascending for the percentiles, and the results must stand in the order of
// `resampled`: a swapped pair would fill the wrong fields without an error.
Statistics statistics(Values sorted) {
    const auto [mean, variance, skewness, kurtosis] = num::moments(sorted);
    const double stdev = std::sqrt(variance);
    return {mean,
            stdev,
            variance,
            num::percentile(sorted, 0.5),
            num::percentile(sorted, 0.25),
            num::percentile(sorted, 0.75),
            skewness,
            kurtosis,
            num::geomean(sorted),
            100 * stdev / mean};
}

// A vector for each statistic, with its values in repetitions 1, 2, ...
class Repetitions {
public:
    explicit Repetitions(int n) { values.fill(TarrayD(n)); }

    void set(int k, const Statistics &statistics) {
        for (std::size_t s = 0; s < values.size(); ++s) values[s][k] = statistics[s];
    }
    TarrayD &of(std::size_t statistic) { return values[statistic]; }

private:
    std::array<TarrayD, resampled.size()> values;
};

// A random sample with replacement, ascending as its source.
class Resample {
public:
    explicit Resample(int n) : times(n), values(n) {}

    // Counts how often each place is drawn and then writes each value that many times, which gives
    // ascending order without sorting: from 2, 5, 9 the places 3, 1, 3 give the counts 1, 0, 2 and
    // the sample 2, 9, 9.
    Values draw(Values sorted, num::Random &random) {
        std::fill(times.begin(), times.end(), 0);
        for (int i = 1; i <= sorted.size(); ++i) ++times[random.upTo(sorted.size())];
        double *next = values.begin();
        for (int i = 1; i <= sorted.size(); ++i) next = std::fill_n(next, times[i], sorted[i]);
        return values;
    }

private:
    num::TarrayI times;
    TarrayD values;
};

Repetitions bootstrap(Values sorted, int replicates, num::Task &task) {
    Repetitions result(replicates);
    num::repeatInParallel(replicates, sorted.size(), task.random(), Resample(sorted.size()), task,
                          [&](int k, num::Random &random, Resample &resample) {
                              result.set(k, statistics(resample.draw(sorted, random)));
                          });
    return result;
}

// The statistics without the first, second, ... value.
Repetitions jackknife(Values sorted, num::Task &task) {
    Repetitions result(sorted.size());
    num::repeatInParallel(
        sorted.size(), TarrayD(sorted.size() - 1), task, [](TarrayD &) {},
        [&](int k, TarrayD &others) {
            // Copies the k - 1 values before place k, then those after it: of 4 values with k = 2,
            // place 1 and then places 3 and 4. The order stays ascending.
            std::copy(sorted.begin() + k, sorted.end(),
                      std::copy(sorted.begin(), sorted.begin() + k - 1, others.begin()));
            result.set(k, statistics(others));
        });
    return result;
}

void addLimits(Summary &summary, Values sorted, const SummaryOptions &options, num::Task &task) {
    const bool bca = options.type == BootstrapType::BCa;
    // Leaving one out of a single value would leave nothing to describe, so the jackknife is
    // skipped then.
    Repetitions without = bca && sorted.size() > 1 ? jackknife(sorted, task) : Repetitions(0);
    Repetitions replicates = bootstrap(sorted, options.replicates, task);
    for (std::size_t s = 0; s < resampled.size() && !task.stopAsked(); ++s) {
        Estimate &estimate = summary.*resampled[s];
        TarrayD &ordered = replicates.of(s);
        num::heapsort(ordered);
        const num::Interval limits =
            bca ? num::bcaInterval(estimate.value, ordered, num::bcavalue(without.of(s)))
            : options.type == BootstrapType::Simple ? num::simpleInterval(estimate.value, ordered)
                                                    : num::percentileInterval(ordered);
        estimate.lower = limits.lower;
        estimate.upper = limits.upper;
    }
}

Summary summarize(TarrayD values, const SummaryOptions &options, num::Task &task) {
    // The sample must hold at least one value, since places 1 and n are read below.
    num::heapsort(values);
    const int n = values.size();
    Summary summary;
    summary.n = n;
    summary.min = values[1];
    summary.max = values[n];
    const Statistics point = statistics(values);
    for (std::size_t s = 0; s < resampled.size(); ++s) (summary.*resampled[s]).value = point[s];
    if (options.replicates > 0) addLimits(summary, values, options, task);
    // This must follow addLimits, which would otherwise set the limits again.
    if (summary.min <= 0) summary.geomean = {}; // undefined, so without limits

    // A limit of the variance may lie below zero, where there is no real root, and counts as 0. A
    // variance of 8 with n = 2 gives 2.
    const auto standardError = [n](double variance) { return std::sqrt((variance < 0 ? 0 : variance) / n); };
    const Estimate &mean = summary.mean, &variance = summary.variance;
    // The limits of the sum are those of the mean times n: with n = 10, limits of 2 and 3 become
    // 20 and 30.
    summary.sum = {num::total(values), n * mean.lower, n * mean.upper};
    summary.stderror = {standardError(variance.value), standardError(variance.lower),
                        standardError(variance.upper)};
    return summary;
}

} // namespace

std::vector<Summary> summarize(const Samples &samples, const SummaryOptions &options, num::Task &task) {
    std::vector<Summary> result;
    for (const Sample &sample : samples) {
        // After a stop the result holds fewer summaries than there are samples, possibly none.
        if (task.stopAsked()) break;
        task.beginPart(static_cast<int>(result.size()) + 1, static_cast<int>(samples.size()));
        result.push_back(summarize(sample.values, options, task));
    }
    return result;
}

} // namespace univariate
