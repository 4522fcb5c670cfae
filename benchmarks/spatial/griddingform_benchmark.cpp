// "Gridding" of 100,000 points: from the menu command to the open window, and from "Compute" to the map by
// inverse distances, while the semivariogram is still being found.
#include "measurements.h"
#include "spatial/surfaces/griddingform.h"
#include "windowjobs.h"

#include <QApplication>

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

} // namespace
