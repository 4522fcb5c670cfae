// "Remove size from distances", from the command to the changed sheet. The same job in R: peers.R.
#include "measurements.h"
#include "sheet/sizeremovalform.h"
#include "windows/workspace.h"

#include <QApplication>

#include <benchmark/benchmark.h>

// The arguments are rows and columns. The sheet is filled once, before the loop.
static void sizeRemoval(benchmark::State &state) {
    const num::TarrayDD data =
        measurements(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    Sheet sheet(data.rows(), data.columns());
    for (int i = 1; i <= data.rows(); ++i)
        for (int k = 1; k <= data.columns(); ++k)
            sheet.setCell(nameRow + i, rowNameColumn + k, generalNumber(data[i][k], 6));
    Workspace workspace;
    for (auto _ : state) {
        // The command changes the document's sheet, so each iteration commits the original again
        // and selects all of it. Otherwise the second run would work on the result of the first.
        workspace.document.commit(sheet);
        workspace.document.select(Selection::all(sheet));
        auto *window = new TremsizedistForm; // destroys itself
        window->execute();
        for (QPushButton *button : window->findChildren<QPushButton *>())
            if (button->text() == "OK") button->click();
        // A deferred deletion waits for an event loop, and none runs here. Sending these events by
        // hand destroys the window within its own iteration, so that windows do not pile up.
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}
BENCHMARK(sizeRemoval)->Args({100, 3000})->Args({3000, 100})->UseRealTime()->Unit(benchmark::kMillisecond);
