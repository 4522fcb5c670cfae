// "Optimize smoothing" and "Bootstrap", from the click to the filled window; R's jobs are splineOptimum and
// splineBootstrap.
#include "measurements.h"
#include "models/smoothing/smoothingsplineform.h"
#include "windowjobs.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <cmath>

using namespace models;

static void splineWindow(benchmark::State &state, const char *button) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    num::TarrayDD points = measurements(static_cast<int>(state.range(0)), 2);
    for (int i = 1; i <= points.rows(); ++i) {
        points[i][1] = 10.0 * i / points.rows();
        // The old value of the second column is the noise, so it has to be read before it is
        // overwritten. The first column already holds x.
        points[i][2] = std::sin(points[i][1]) + 0.3 * points[i][2];
    }
    Workspace workspace;
    select(workspace, points);

    TdeboorForm window;
    window.execute();
    // The window is filled once before the loop, so that its first calculation stays out of the
    // time of the click.
    fill(window);
    for (auto _ : state) press(window, button);
}

static void inSeconds(benchmark::internal::Benchmark *job) {
    // One click is timed, on a newly opened window; a second would start from what the first one
    // left behind.
    job->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();
}
BENCHMARK_CAPTURE(splineWindow, optimum, "Optimize smoothing")->Arg(10'000)->Apply(inSeconds);
BENCHMARK_CAPTURE(splineWindow, bootstrap, "Bootstrap")->Arg(30)->Arg(60)->Arg(100)->Apply(inSeconds);
