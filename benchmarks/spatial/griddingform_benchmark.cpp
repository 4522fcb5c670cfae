// "Gridding" of 100,000 points: from the menu command to the open window, and from "Compute" to the map by
// inverse distances, while the semivariogram is still being found.
#include "measurements.h"
#include "spatial/surfaces/griddingform.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

double seconds(const std::function<void()> &job) {
    const auto start = std::chrono::steady_clock::now();
    job();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void gridding(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    const num::TarrayDD data = measurements(100'000, 3);
    Sheet sheet(data.rows(), data.columns());
    for (int i = 1; i <= data.rows(); ++i)
        for (int j = 1; j <= data.columns(); ++j)
            sheet.setCell(firstDataRow + i - 1, firstDataColumn + j - 1, generalNumber(data[i][j], 6));
    Workspace workspace;
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));

    TgriddingForm window;
    for (auto _ : state) {
        state.counters["open"] = seconds([&] { window.execute(); });
        state.counters["map"] = seconds([&] {
            for (auto *button : window.findChildren<QPushButton *>())
                if (button->text() == "Compute") button->click();
            while (window.isProcessing()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            for (auto *graph : window.findChildren<GraphView *>()) graph->bitmap();
        });
    }
}
BENCHMARK(gridding)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

} // namespace
