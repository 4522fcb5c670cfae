// Typing into a sheet of 100,000 rows and 20 columns, with windows open that look whether their data have
// changed.
#include "measurements.h"
#include "windowjobs.h"
#include "windows/selecteddata.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <vector>

namespace {

// A window with next to no work of its own: it reads the selected columns and counts their rows.
// What the benchmark then measures is the sheet and the windows' response to a change, not an
// analysis.
class Reader : public Analysis<Tcolumns> {
public:
    Reader() : Analysis("Reader") {
        addText();
        recomputeButton();
    }

private:
    std::optional<Tcolumns> read() override { return getnumbers(); }
    void compute() override {
        run([](const Tcolumns &columns, num::Task &) { return columns.numrows; }, [](int) {});
    }
};

void type(benchmark::State &state) {
    int argc = 0;
    const QApplication application(argc, nullptr);
    Workspace workspace;
    Document &document = workspace.document;
    select(workspace, measurements(100'000, 20));
    // Empties all columns but the first from the 101st data row down, so that the edited cell lies
    // far below the end of the others.
    if (state.range(2)) {
        Sheet sheet = document.sheet();
        for (int column = firstDataColumn + 1; column < sheet.columnCount(); ++column)
            for (int row = firstDataRow + 100; row < sheet.rowCount(); ++row) sheet.setCell(row, column, {});
        document.commit(sheet);
    }
    document.select(Selection::all(document.sheet()));
    // Declared after the workspace and the application, so the windows are destroyed before both.
    std::vector<std::unique_ptr<Reader>> windows(static_cast<std::size_t>(state.range(0)));
    for (auto &window : windows) {
        window = std::make_unique<Reader>();
        window->execute();
        // Waits for each window to finish, so no computation is still running when the timing
        // starts.
        fill(*window);
    }
    // Must follow the reading: the windows have read their data by now, and the new row on top
    // then moves all of it down by one.
    if (state.range(1)) {
        Sheet sheet = document.sheet();
        sheet.insertRows(firstDataRow, 1, defaultRowName);
        document.commit(sheet);
    }
    // The last row but one of the sheet.
    const int row = document.sheet().rowCount() - 2;
    for (auto _ : state) {
        const QString before = document.sheet().cell(row, firstDataColumn);
        // Two edits per iteration, the second of which puts the old text back, so that each
        // iteration starts from the same sheet.
        document.editCell(row, firstDataColumn, "7");
        document.editCell(row, firstDataColumn, before);
    }
}
BENCHMARK(type)
    ->ArgNames({"windows", "rowInserted", "othersShort"})
    ->Args({0, 0, 0})
    ->Args({10, 0, 0})
    ->Args({10, 1, 0})
    ->Args({10, 0, 1})
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
