// "Copy" of a table of four million numbers.
#include "measurements.h"
#include "windows/resultgrid.h"

#include <QApplication>
#include <QClipboard>

#include <benchmark/benchmark.h>

// The clipboard belongs to the application, which must exist first. The table is filled once; each
// iteration makes the text anew and hands it over.
static void copyTable(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    ResultGrid grid;
    grid.setTable({}, {}, measurements(2000, 2000));
    for (auto _ : state) QGuiApplication::clipboard()->setText(gridtotext(grid));
}
BENCHMARK(copyTable)->Unit(benchmark::kMillisecond)->UseRealTime();
