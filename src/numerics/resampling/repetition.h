// Permutation, bootstrap and Monte Carlo loops.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <future>
#include <limits>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace num {

// Exchanges x[i] with a random one of x[1..i], for i from the last down to `lowest`. Each test has
// its own lowest i: one draw more would change all results after it.
template <class Sequence, class Generator> void shuffle(Sequence &&x, Generator &random, int lowest) {
    for (int i = x.size(); i >= lowest; --i) std::swap(x[i], x[random.upTo(i)]);
}

// How far rounding can move apart two means of these values that are equal on paper.
inline double roundingError(Values data) {
    double largest = 0;
    for (double x : data)
        if (!isMissing(x)) largest = std::max(largest, std::abs(x));
    return 1e-14 * largest;
}

// Whether a permuted statistic is at least the observed one. The rounding error comes from the data,
// as a statistic can be near 0 while they are large.
inline bool reaches(double permuted, double observed, double roundingError) {
    return permuted >= observed - roundingError;
}

// Counts the repetitions that reach the observed statistic.
class RepetitionCount {
public:
    RepetitionCount(double observed, double roundingError) : observed(observed), error(roundingError) {}

    // An undefined statistic is no evidence either way: the repetition is left out.
    void add(double statistic) {
        if (std::isnan(statistic)) return;
        ++valid;
        if (reaches(statistic, observed, error)) ++reached;
    }

    // The p value; the observed arrangement is one of those counted. NaN when the observed statistic is.
    double p() const { return std::isnan(observed) ? observed : (reached + 1.0) / (valid + 1.0); }

private:
    double observed;
    double error;
    int reached = 0;
    int valid = 0;
};

// The p value from n repetitions; statistic() makes the next arrangement and returns its statistic.
// NaN when the context asks to stop.
template <class Statistic>
double permutationp(int n, double observed, double roundingError, Context &context, Statistic statistic) {
    RepetitionCount count(observed, roundingError);
    for (int k = 1; k <= n; ++k) {
        if (context.stopAsked()) return std::numeric_limits<double>::quiet_NaN();
        count.add(statistic());
        context.progress(double(k) / n);
    }
    return count.p();
}

// Repeats a cheap random draw and a costly computation on it n times, on all processors, with the
// results of a single thread: draw(sample) is called in order, one call at a time, and
// compute(k, sample) for repetition k = 1..n at the same time as others. Every thread works on its own
// copy of `sample`, which also holds what compute needs as work space. False when stopped.
template <class Sample, class Draw, class Compute>
bool repeatInParallel(int n, const Sample &sample, Context &context, Draw draw, Compute compute) {
    std::mutex drawing;
    int drawn = 0;
    bool stopped = false;

    const auto work = [&](bool reports) {
        Sample own = sample;
        for (;;) {
            int k;
            {
                const std::lock_guard lock(drawing);
                if (reports) {
                    stopped = context.stopAsked();
                    context.progress(double(drawn) / n);
                }
                if (stopped || drawn >= n) return;
                k = ++drawn;
                draw(own);
            }
            compute(k, own);
        }
    };

    std::vector<std::future<void>> helpers;
    const int threads = std::min(n, static_cast<int>(std::thread::hardware_concurrency()));
    constexpr auto ifPossible =
        std::launch::async | std::launch::deferred; // short of memory, fewer do it all
    for (int i = 1; i < threads; ++i) helpers.push_back(std::async(ifPossible, work, false));
    work(true);
    for (std::future<void> &helper : helpers) helper.get();
    return !stopped;
}

// The same for repetitions that all draw equally often: compute(k, random, sample) makes its `draws` draws
// itself, so that the drawing too is spread over the processors.
template <class Generator, class Sample, class Compute>
bool repeatInParallel(int n, std::int64_t draws, Generator &random, const Sample &sample, Context &context,
                      Compute compute) {
    struct Own {
        Generator random;
        Sample sample;
    };
    return repeatInParallel(
        n, Own{random, sample}, context,
        [&](Own &own) {
            own.random = random;
            random.skip(draws);
        },
        [&](int k, Own &own) { compute(k, own.random, own.sample); });
}

} // namespace num
