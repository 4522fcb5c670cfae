// "Optimize smoothing" of 10,000 points, from the click to the filled window; R's job is splineOptimum/10000.
#include "measurements.h"
#include "models/smoothing/smoothingsplineform.h"
#include "windowjobs.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <cmath>

using namespace models;

static void optimizeSmoothing(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    num::TarrayDD points = measurements(10'000, 2);
    for (int i = 1; i <= points.rows(); ++i) {
        points[i][1] = i / 1000.0;
        points[i][2] = std::sin(points[i][1]) + 0.3 * points[i][2];
    }
    Workspace workspace;
    select(workspace, points);

    TdeboorForm window;
    window.execute();
    fill(window);
    for (auto _ : state) press(window, "Optimize smoothing");
}
BENCHMARK(optimizeSmoothing)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();
