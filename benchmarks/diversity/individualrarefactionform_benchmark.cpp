// A sample of a million reads: from the command, and from "Log x", to the filled window.
#include "diversity/individualrarefactionform.h"
#include "windowjobs.h"

#include <QApplication>

#include <benchmark/benchmark.h>

static void rarefactionOfReads(benchmark::State &state) {
    // Qt keeps a reference to argc, so the variable has to live as long as the application.
    int argc = 0;
    const QApplication application(argc, nullptr);
    num::TarrayDD taxa(2000, 1);
    // The counts fall from 120,000 to 60, and their sum is about 982,000.
    for (int i = 1; i <= taxa.rows(); ++i) taxa[i][1] = std::ceil(1.2e5 / i);
    Workspace workspace;
    select(workspace, taxa);

    diversity::TrarefactForm window;
    auto &graph = *window.findChild<GraphView *>();
    const bool onLogAxes = state.range(0) == 1;
    for (auto _ : state) {
        // On log axes the calculation and the first fill are preparation, so the clock stands
        // still until the redraw. On plain axes they are the job itself, and the iteration ends
        // right after them.
        if (onLogAxes) state.PauseTiming();
        window.execute();
        fill(window);
        if (!onLogAxes) continue;
        state.ResumeTiming();
        graph.graph().logx = true;
        graph.draw();
        QCoreApplication::processEvents();
        fill(window);
    }
}
BENCHMARK(rarefactionOfReads)
    ->ArgName("onLogAxes")
    ->DenseRange(0, 1)
    ->Iterations(1)
    ->Unit(benchmark::kSecond)
    ->UseRealTime()
    ->MeasureProcessCPUTime();
