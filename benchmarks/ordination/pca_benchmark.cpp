// From the command to the filled window. The same jobs in R: peers.R.
#include "measurements.h"
#include "ordination/pcaform.h"
#include "windowjobs.h"

#include <QApplication>

#include <benchmark/benchmark.h>

using namespace ordination;

namespace {

// The arguments are rows and columns. The sheet is selected once, but the window is made anew in
// every iteration, so building, filling and destroying it are timed. The wait for isProcessing
// keeps the iteration open until the analysis is done, which is why wall-clock time is used.
void principalComponents(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    Workspace workspace;
    select(workspace, measurements(static_cast<int>(state.range(0)), static_cast<int>(state.range(1))));

    for (auto _ : state) {
        TpcaForm window;
        window.execute();
        while (window.isProcessing()) QApplication::processEvents(QEventLoop::WaitForMoreEvents);
        QApplication::processEvents();
    }
}
BENCHMARK(principalComponents)
    ->Args({1000, 200})
    ->Args({100, 10'000})
    ->Args({5000, 500})
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
