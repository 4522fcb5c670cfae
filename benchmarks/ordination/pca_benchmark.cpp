// From the command to the filled window. The same jobs in R: peers.R.
#include "document/numbertext.h"
#include "ordination/pcaform.h"

#include <QApplication>

#include <benchmark/benchmark.h>

using namespace ordination;

namespace {

void principalComponents(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    const auto rows = static_cast<int>(state.range(0)), columns = static_cast<int>(state.range(1));
    Sheet sheet(rows, columns);
    num::Random random;
    for (int j = 0; j < columns; ++j)
        for (int i = 0; i < rows; ++i)
            sheet.setCell(firstDataRow + i, firstDataColumn + j, generalNumber(random.gasdev(), 6));
    Workspace workspace;
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));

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
