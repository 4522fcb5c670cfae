// From the choice of the command to the picture, of spectra with a column for each wavelength.
#include "document/numbertext.h"
#include "graphics/graphview.h"
#include "plots/histogramform.h"

#include <QApplication>

#include <benchmark/benchmark.h>

using namespace plots;

namespace {

void manyHistograms(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    constexpr int rows = 50;
    const int columns = static_cast<int>(state.range(0));
    Sheet sheet(rows, columns);
    num::Random random;
    for (int j = 0; j < columns; ++j)
        for (int i = 0; i < rows; ++i)
            sheet.setCell(firstDataRow + i, firstDataColumn + j, generalNumber(random.gasdev(), 4));
    Workspace workspace;
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));

    ThistogramForm window;
    for (auto _ : state) {
        window.execute();
        benchmark::DoNotOptimize(window.findChild<GraphView *>()->bitmap());
    }
    if (window.findChild<GraphView *>()->graph().grobjects.empty()) state.SkipWithError("No bars");
}
BENCHMARK(manyHistograms)->Arg(500)->Arg(1000)->Arg(2000)->Unit(benchmark::kMillisecond);

} // namespace
