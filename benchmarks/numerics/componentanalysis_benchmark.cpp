/*
 * Times analyseComponents on a wide matrix of 100 rows and 10,000 columns with the default
 * options, and on 150 rows and 20 columns with bootn at 1000 and bootloadings on. The data are
 * made before the timed loop.
 */
#include "measurements.h"
#include "numerics/components/componentanalysis.h"

#include <benchmark/benchmark.h>

namespace {

void analyse(benchmark::State &state, int rows, int columns, const num::ComponentOptions &options) {
    const num::TarrayDD data = measurements(rows, columns);
    num::ClockRandom random(1);
    for (auto _ : state) {
        // A new context for each run, so that a failure in one does not reach the next.
        num::Context context;
        benchmark::DoNotOptimize(num::analyseComponents(data, {}, 1, options, random, context));
    }
}

BENCHMARK_CAPTURE(analyse, spectra, 100, 10'000, num::ComponentOptions{})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(analyse, bootstrapOfMeasurements, 150, 20,
                  num::ComponentOptions{.bootn = 1000, .bootloadings = true})
    ->Unit(benchmark::kMillisecond);

} // namespace
