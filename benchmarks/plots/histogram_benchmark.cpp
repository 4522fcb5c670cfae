// From the choice of the command to the picture, of spectra with a column for each wavelength.
#include "measurements.h"
#include "plots/histogramform.h"
#include "windowjobs.h"

#include <QApplication>

#include <benchmark/benchmark.h>

using namespace plots;

namespace {

void manyHistograms(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    Workspace workspace;
    select(workspace, measurements(50, static_cast<int>(state.range(0))));

    ThistogramForm window;
    for (auto _ : state) {
        window.execute();
        benchmark::DoNotOptimize(window.findChild<GraphView *>()->bitmap());
    }
    if (window.findChild<GraphView *>()->graph().grobjects.empty()) state.SkipWithError("No bars");
}
BENCHMARK(manyHistograms)->Arg(500)->Arg(1000)->Arg(2000)->Unit(benchmark::kMillisecond);

} // namespace
