// "Power" in the list of equations, from the click to the filled window; R's job is power.
#include "measurements.h"
#include "models/curves/nonlinearform.h"
#include "windowjobs.h"
#include "windows/shared/describedlist.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <cmath>

using namespace models;

static void powerWindow(benchmark::State &state, double height) {
    // Has to outlive the application, which holds a reference to it.
    int argc = 0;
    const QApplication application(argc, nullptr);
    num::TarrayDD points = measurements(static_cast<int>(state.range(0)), 2);
    for (int i = 1; i <= points.rows(); ++i) {
        // x starts at 10 / n, so it is above zero, where logarithms and all powers exist.
        points[i][1] = 10.0 * i / points.rows();
        // The right side still reads the random deviate that this line replaces. A height of 30
        // lifts the curve from 10 to 40; a height of 0 leaves noise around 10, with no trend to
        // fit.
        points[i][2] = 10 + height * std::pow(points[i][1] / 10, 2.5) + 0.3 * points[i][2];
    }
    Workspace workspace;
    select(workspace, points);

    TnonlinearForm window;
    window.execute();
    fill(window);
    auto *equations = window.findChild<DescribedList *>();
    const auto choose = [&](int row) {
        equations->setCurrentRow(row);
        QCoreApplication::processEvents();
        fill(window);
    };
    for (auto _ : state) {
        choose(2);
        // Going back to row 0 stays out of the time, but has to happen, or the next choice of row
        // 2 would change nothing.
        state.PauseTiming();
        choose(0);
        state.ResumeTiming();
    }
}

static void bySize(benchmark::internal::Benchmark *job) {
    job->Arg(10)->Arg(100)->Arg(10'000)->Unit(benchmark::kMillisecond)->UseRealTime();
}
BENCHMARK_CAPTURE(powerWindow, growth, 30)->Apply(bySize);
BENCHMARK_CAPTURE(powerWindow, noise, 0)->Apply(bySize);
