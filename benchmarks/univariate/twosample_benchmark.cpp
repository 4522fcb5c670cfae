// Each two-sample test with 9999 permutations and bootstrap replicates; 13 + 13 values are the most that
// the exact tests take.
#include "univariate/samples/twosampletexts.h"

#include <benchmark/benchmark.h>

using namespace univariate;

// `text` is the test to be timed, called through a pointer as all of them have the same signature.
// Both samples come from the same distribution, so there is no true difference to find. They are
// drawn once, before the loop.
static void test(benchmark::State &state,
                 TestText (*text)(const Samples &, const QList<int> &, num::Task &)) {
    num::Task task;
    Samples samples(2);
    for (Sample &sample : samples) {
        sample.values = num::TarrayD(static_cast<int>(state.range(0)));
        for (double &value : sample.values) value = 10 + task.random().gasdev();
    }
    for (auto _ : state) benchmark::DoNotOptimize(text(samples, {9999, 9999}, task));
}

// The argument is the size of each sample, so 1000 means 2000 values and is beyond the exact
// tests.
static void sizes(benchmark::internal::Benchmark *benchmark) {
    benchmark->Arg(13)->Arg(1000)->Unit(benchmark::kMillisecond)->UseRealTime();
}

// The middle word is just the name in the report; the last one is the function that is passed as
// `text`.
BENCHMARK_CAPTURE(test, t, ttests)->Apply(sizes);
BENCHMARK_CAPTURE(test, F, Ftests)->Apply(sizes);
BENCHMARK_CAPTURE(test, MannWhitney, manntests)->Apply(sizes);
BENCHMARK_CAPTURE(test, KolmogorovSmirnov, kstests)->Apply(sizes);
BENCHMARK_CAPTURE(test, AndersonDarling, adtest)->Apply(sizes);
BENCHMARK_CAPTURE(test, EppsSingleton, eppstest)->Apply(sizes);
BENCHMARK_CAPTURE(test, CoefficientOfVariation, cvartests)->Apply(sizes);
