// The fits that resample or search; peers.R has the same jobs.
#include "models/curves/curvefit.h"
#include "models/curves/sinusoids.h"
#include "models/linear/linefits.h"
#include "models/smoothing/loess.h"
#include "models/smoothing/splinevalidation.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace models;

namespace {

// The argument is the number of points, spread evenly over 0 to 10, with normal noise of standard
// deviation 0.3. The generator is made anew here, so a curve and a size give the same points in
// each run.
template <class Curve> Points noisy(const benchmark::State &state, Curve curve) {
    num::Random random;
    const TarrayD x = num::evenlySpaced({0, 10}, static_cast<int>(state.range(0)));
    return {x, mapped(x, [&](double at) { return curve(at) + 0.3 * random.gasdev(); })};
}

double wave(double x) { return std::sin(x); }

void line(benchmark::State &state, LineMethod method) {
    num::Task task;
    const Points points = noisy(state, [](double x) { return 1 + x; });
    for (auto _ : state) benchmark::DoNotOptimize(oneregress(points, {method}, task));
}

void logistic(benchmark::State &state) {
    num::Task task;
    // The curve climbs from 30 / 11 = 2.7 at x = 0 to about 29.3 at x = 10, so the data show both
    // the rise and the levelling off.
    const Points points = noisy(state, [](double x) { return 30 / (1 + 10 * std::exp(-0.6 * x)); });
    for (auto _ : state) {
        const CurveFit fit = fitCurve(points, Equation::logistic, false, task);
        // The bootstrap needs the fit from the line above, so the time covers both. Its band is
        // asked for at 200 positions.
        benchmark::DoNotOptimize(bootstrapCurve(fit, points, num::evenlySpaced({0, 10}, 200), task));
    }
}

void periods(benchmark::State &state) {
    num::Task task;
    // Four sines, as many as the search is asked for. The shortest period is 2 pi / 20 = 0.31,
    // which 2,000 points sample about 63 times.
    const Points points =
        noisy(state, [](double x) { return wave(x) + wave(3 * x) + wave(7 * x) + wave(20 * x); });
    for (auto _ : state)
        benchmark::DoNotOptimize(
            fitSinusoids(points, searchPeriods(points, 4, Phase::free, task), Phase::free, task));
}

void loessBootstrap(benchmark::State &state) {
    num::Task task;
    // The smooth curve is computed within each iteration and handed to the bootstrap with the same
    // 0.2, so the time is that of the whole job.
    const Points points = noisy(state, wave);
    for (auto _ : state)
        benchmark::DoNotOptimize(bootstrapLowess(points, 0.2, lowess(points, 0.2, task), task));
}

void splineBootstrap(benchmark::State &state) {
    num::Task task;
    const Points points = noisy(state, wave);
    // Each point gets the same error, 0.1, so all weigh alike.
    const TarrayD dy(points.size(), 0.1);
    for (auto _ : state)
        benchmark::DoNotOptimize(bootstrapSpline({{points, dy}, {}, {}, {}, dy}, false, task));
}

void splineOptimum(benchmark::State &state) {
    num::Task task;
    const Points points = noisy(state, wave);
    for (auto _ : state)
        benchmark::DoNotOptimize(crossvalidate({points, TarrayD(points.size(), 0.1)}, false, task));
}

// Elapsed time is what the user waits for; the CPU time of the whole process also counts the work
// of other threads.
void inParallel(benchmark::internal::Benchmark *job) {
    job->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}

} // namespace

BENCHMARK_CAPTURE(line, ordinary, LineMethod::ordinary)->Arg(5000)->Apply(inParallel);
BENCHMARK_CAPTURE(line, robust, LineMethod::robust)->Arg(200)->Apply(inParallel);
BENCHMARK(logistic)->Arg(200)->Apply(inParallel);
BENCHMARK(periods)->Arg(2000)->Apply(inParallel);
BENCHMARK(loessBootstrap)->Arg(2000)->Apply(inParallel);
BENCHMARK(splineBootstrap)->Arg(30)->Apply(inParallel);
// From 100 to 10,000 points is a hundredfold, so a time that grows far more than that is not
// linear in the number of points.
BENCHMARK(splineOptimum)->Arg(100)->Arg(2500)->Arg(10'000)->Apply(inParallel);
