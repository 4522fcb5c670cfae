// The costly parts of the tests; peers.R does the same jobs in R.
#include "measurements.h"
#include "univariate/anova/oneway.h"
#include "univariate/correlation/correlation.h"
#include "univariate/counts/fisherexact.h"
#include "univariate/samples/normalitytests.h"
#include "univariate/samples/paired.h"

#include <benchmark/benchmark.h>

using namespace univariate;

namespace {

// Data come from measurements() before the loop, so just the correlation is timed.
void correlation(benchmark::State &state, int rows, int columns, CorrelationKind kind) {
    const num::TarrayDD data = measurements(rows, columns);
    num::Task task;
    for (auto _ : state) benchmark::DoNotOptimize(correlateColumns(data, kind, true, task));
}

void normality(benchmark::State &state) {
    const num::TarrayDD data = measurements(500, 4);
    num::Task task;
    // One iteration tests all four columns, so the reported time is that of four tests.
    for (auto _ : state)
        for (int j = 1; j <= 4; ++j) benchmark::DoNotOptimize(testNormality(data.column(j), 9999, task));
}

void paired(benchmark::State &state) {
    // Here the samples are rows, not columns: two rows of 1000 values make 1000 pairs.
    const num::TarrayDD data = measurements(2, 1000);
    num::Task task;
    for (auto _ : state) benchmark::DoNotOptimize(testPairs(data[1], data[2], task));
}

void oneway(benchmark::State &state) {
    const num::TarrayDD data = measurements(200, 5);
    SampleValues samples;
    // Five groups of 200 values, copied out before the timing starts.
    for (int j = 1; j <= 5; ++j) samples.push_back(data.column(j));
    num::Task task;
    for (auto _ : state) benchmark::DoNotOptimize(analyseOneWay(samples, task));
}

void fisher(benchmark::State &state, const num::TarrayDD &counts) {
    num::Task task;
    for (auto _ : state) benchmark::DoNotOptimize(fexact(counts, task));
}

// Both tables hold 120 counts with the row totals 31, 29, 28 and 32, and their column totals
// differ by at most one. What sets them apart is how far the cells stray from an even spread.
const num::TarrayDD even{{7, 4, 6, 9, 5}, {5, 8, 3, 6, 7}, {4, 6, 9, 5, 4}, {8, 5, 7, 4, 8}};
const num::TarrayDD uneven{{12, 2, 4, 9, 4}, {3, 11, 3, 6, 6}, {2, 6, 12, 5, 3}, {7, 4, 6, 3, 12}};

// Shared settings for Apply(): wall time decides how many iterations are run, and the CPU time
// covers all threads of the process.
void timed(benchmark::internal::Benchmark *benchmark) {
    benchmark->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();
}

} // namespace

// 10 columns make 45 pairs; the partial correlation below gets 200 columns, and more rows than
// columns.
BENCHMARK_CAPTURE(correlation, kendall, 200, 10, CorrelationKind::kendall)->Apply(timed);
BENCHMARK_CAPTURE(correlation, pearson, 200, 10, CorrelationKind::pearson)->Apply(timed);
BENCHMARK_CAPTURE(correlation, partial, 2000, 200, CorrelationKind::partial)->Apply(timed);
BENCHMARK(normality)->Apply(timed);
BENCHMARK(paired)->Apply(timed);
BENCHMARK(oneway)->Apply(timed);
BENCHMARK_CAPTURE(fisher, even, even)->Apply(timed);
BENCHMARK_CAPTURE(fisher, uneven, uneven)->Apply(timed);
