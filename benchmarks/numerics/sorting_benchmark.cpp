/*
 * Times sorting, rank correlation and shuffling on random values. The values come from
 * randomValues with fixed seeds before the timed loop starts, so a benchmark's repeated calls get
 * the same input. The sorts copy it in every iteration, the correlations just read it.
 */
#include "numerics/resampling/random.h"
#include "numerics/resampling/repetition.h"
#include "numerics/sorting.h"
#include "numerics/statistics/rankcorrelation.h"

#include <benchmark/benchmark.h>

static num::TarrayD randomValues(int n, int seed) {
    num::Random random(seed);
    num::TarrayD x(n);
    for (double &value : x) value = random.ran1();
    return x;
}

// Beside R: x <- runif(n); system.time(sort(x))
static void sortValues(benchmark::State &state) {
    const num::TarrayD x = randomValues(static_cast<int>(state.range(0)), 1);
    for (auto _ : state) {
        // Sorting the same array again would time sorted input from the second iteration on. The
        // copy is part of the time.
        num::TarrayD work = x;
        num::heapsort(work);
        benchmark::DoNotOptimize(work.begin());
    }
}
BENCHMARK(sortValues)->Arg(1000)->Arg(1000000)->Unit(benchmark::kMicrosecond);

static void sortPairs(benchmark::State &state) {
    const num::TarrayD x = randomValues(static_cast<int>(state.range(0)), 1);
    for (auto _ : state) {
        // Both arrays are renewed, since sort2 rearranges the pair. The companions start equal to
        // the keys.
        num::TarrayD work = x, companions = x;
        num::sort2(work, companions);
        benchmark::DoNotOptimize(work.begin());
    }
}
BENCHMARK(sortPairs)->Arg(1000)->Arg(1000000)->Unit(benchmark::kMicrosecond);

// Beside R: cor(x, y, method = "spearman") and "kendall"
template <auto correlate> static void rankCorrelation(benchmark::State &state) {
    const int n = static_cast<int>(state.range(0));
    // Different seeds, because equal ones would give y the values of x and a perfect correlation.
    const num::TarrayD x = randomValues(n, 1), y = randomValues(n, 2);
    for (auto _ : state) benchmark::DoNotOptimize(correlate(x, y));
}
// Takes the coefficient out of the result, so that this and kendall have the same form and can
// both be the template argument of rankCorrelation.
static double spearman(num::Values x, num::Values y) { return num::spear(x, y).rs; }
static double kendall(num::Values x, num::Values y) { return num::kendl1(x, y).tau; }
BENCHMARK(rankCorrelation<spearman>)->Arg(30)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(rankCorrelation<kendall>)->Arg(30)->Arg(10000)->Unit(benchmark::kMicrosecond);

// The size is fixed at nine pairs and not an argument of the benchmark.
static void exactSpearman(benchmark::State &state) {
    const num::TarrayD x = randomValues(9, 1), y = randomValues(9, 2);
    for (auto _ : state) benchmark::DoNotOptimize(num::spearexact(x, y));
}
BENCHMARK(exactSpearman)->Unit(benchmark::kMicrosecond);

// Beside R: sample(x)
static void shuffleValues(benchmark::State &state) {
    num::TarrayD x = randomValues(1000, 1);
    num::Random random;
    for (auto _ : state) {
        // The array is not restored between iterations: a shuffled order is as good a start for
        // the next shuffle as the drawn one.
        num::shuffle(x, random, 2);
        benchmark::DoNotOptimize(x.begin());
    }
}
BENCHMARK(shuffleValues)->Unit(benchmark::kMicrosecond);
