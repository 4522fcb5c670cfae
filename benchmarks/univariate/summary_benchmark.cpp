// Bootstrap limits of one sample, 9999 replicates.
#include "univariate/summary.h"

#include <benchmark/benchmark.h>

using namespace univariate;

// The sample is drawn once, around 10 with a standard deviation of 1, and every iteration
// summarizes the same values. The task, with its random generator, carries over from one iteration
// to the next.
static void summary(benchmark::State &state, BootstrapType type) {
    num::Task task;
    Sample sample{"", num::TarrayD(static_cast<int>(state.range(0)))};
    for (double &value : sample.values) value = 10 + task.random().gasdev();
    for (auto _ : state) benchmark::DoNotOptimize(summarize({sample}, {9999, type}, task));
}

BENCHMARK_CAPTURE(summary, simple, BootstrapType::Simple)
    ->Arg(10)
    ->Arg(1000)
    ->Arg(100'000)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK_CAPTURE(summary, bca, BootstrapType::BCa)
    ->Arg(10)
    ->Arg(1000)
    ->Arg(10'000)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
