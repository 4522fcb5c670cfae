// "Gridding" of 100,000 points: from the menu command to the open window, and from "Compute" to the map by
// inverse distances, while the semivariogram is still being found. Kriging of fewer: from "Compute" to the
// map.
#include "measurements.h"
#include "spatial/surfaces/griddingform.h"
#include "windowjobs.h"

#include <QApplication>
#include <QRadioButton>

#include <benchmark/benchmark.h>

#include <chrono>

using namespace spatial;

namespace {

double seconds(const std::function<void()> &job) {
    const auto start = std::chrono::steady_clock::now();
    job();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void gridding(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    Workspace workspace;
    select(workspace, measurements(100'000, 3));

    TgriddingForm window;
    for (auto _ : state) {
        state.counters["open"] = seconds([&] { window.execute(); });
        state.counters["map"] = seconds([&] { press(window, "Compute"); });
    }
}
BENCHMARK(gridding)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

void krigingWindow(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    Workspace workspace;
    select(workspace, measurements(static_cast<int>(state.range(0)), 3));

    TgriddingForm window;
    window.execute();
    fill(window);
    for (auto *method : window.findChildren<QRadioButton *>())
        if (method->text() == "Kriging") method->click();
    for (auto _ : state) press(window, "Compute");
}
BENCHMARK(krigingWindow)->Arg(1000)->Arg(5000)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

} // namespace
