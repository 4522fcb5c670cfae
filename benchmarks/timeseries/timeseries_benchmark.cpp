// The long computations of the Timeseries menu; peers.R has the same jobs.
#include "timeseries/arma/arma.h"
#include "timeseries/correlation/laggedcorrelation.h"
#include "timeseries/mannkendall.h"
#include "timeseries/spectral/eventspectrum.h"
#include "timeseries/spectral/periodogram.h"
#include "timeseries/spectral/redfit.h"
#include "timeseries/spectral/walsh.h"
#include "timeseries/spectral/wavelet.h"
#include "timeseries/spectral/weightedwavelet.h"

#include <benchmark/benchmark.h>

using namespace timeseries;

namespace {

// An ARMA(3, 2) process at uneven times.
TimeSeries noise(int n) {
    // The arrays count from 1. Times start at 1 and go on in steps of 0.5 to 1.5. The series
    // starts at index 4, as it looks back three values; the first three stay zero.
    num::Random random;
    num::TarrayD e(n), x(n), t(n, 1);
    for (int i = 2; i <= n; ++i) t[i] = t[i - 1] + 0.5 + random.ran1();
    for (int i = 4; i <= n; ++i) {
        e[i] = random.gasdev();
        x[i] = 0.6 * x[i - 1] - 0.3 * x[i - 2] + 0.2 * x[i - 3] + e[i] + 0.4 * e[i - 1] + 0.3 * e[i - 2];
    }
    return {t, x};
}

// The benchmark runs long after this call has returned, so the lambda keeps copies of `n` and
// `job`. It takes the length from its own `n`; Arg(n) adds it to the reported name. The series is
// made before the loop and isn't timed, and one task serves all iterations.
template <class Job> void add(const char *name, int n, Job job) {
    benchmark::RegisterBenchmark(name,
                                 [=](benchmark::State &state) {
                                     const TimeSeries series = noise(n);
                                     num::Task task;
                                     for (auto _ : state) benchmark::DoNotOptimize(job(series, task));
                                 })
        ->Arg(n)
        ->Unit(benchmark::kMillisecond)
        ->MeasureProcessCPUTime()
        ->UseRealTime();
}

// The initializer of this constant registers the jobs before main() starts; its value has no other
// use.
const bool added = [] {
    using Series = const TimeSeries &;
    add("periodogram", 5000, lombPeriodogram);
    add("weightedWavelets", 2000, wwt);
    add("events", 300, [](Series s, num::Task &task) { return eventSpectrum(s.t, {}, task); });
    add("redNoise", 3000, [](Series s, num::Task &task) { return redfit(s, {.mctest = true}, task); });
    add("wavelets", 30'000, [](Series s, num::Task &task) { return waveletTransform(s.x, {}, task); });
    add("autocorrelation", 50'000, [](Series s, num::Task &task) { return autocorr(s.x, task); });
    // 3 and 2 are also the numbers of earlier values and earlier errors that noise() builds on.
    add("arma", 10'000, [](Series s, num::Task &task) {
        return armaAnalysis(s.x, {3, 2, 1, s.x.size()}, task);
    });
    // Both lengths use the same names; the argument keeps them apart in the report, as in
    // walsh/100000 and walsh/1000000.
    for (const int n : {100'000, 1'000'000}) {
        add("walsh", n, [](Series s, num::Task &) { return walshSpectrum(s.x); });
        add("trend", n, [](Series s, num::Task &task) { return mannKendall(s.x, task); });
    }
    return true;
}();

} // namespace
