// A sheet of 100,000 rows and 20 columns of numbers.
#include "document/document.h"
#include "document/handover.h"
#include "document/numbertext.h"

#include <benchmark/benchmark.h>

#include <malloc.h>

static constexpr int rows = 100'000, columns = 20;

static Sheet largeSheet() {
    Sheet sheet(rows, columns);
    // Row 10 of column 5 gives 79,190 + 523,645 = 602,835, hence 602.835. The modulus is prime and
    // larger than the number of rows, so no remainder repeats within a column. The largest sum is
    // below 800 million and fits an int.
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        for (int row = firstDataRow; row < sheet.rowCount(); ++row)
            sheet.setCell(row, column, generalNumber((row * 7919 + column * 104729) % 1'000'003 / 1000.0));
    return sheet;
}

static void takeSelection(benchmark::State &state) {
    const Sheet sheet = largeSheet();
    // Row 0 and column 0 are left out.
    const Selection all = Selection::cells(1, 1, sheet.rowCount() - 1, sheet.columnCount() - 1);
    QString message;
    for (auto _ : state) benchmark::DoNotOptimize(getarray(sheet, all, false, message));
}
BENCHMARK(takeSelection)->Unit(benchmark::kMillisecond);

// The argument is the number of columns: the time must not depend on it.
static void editAndUndo(benchmark::State &state) {
    Document document;
    document.commit(Sheet(rows, static_cast<int>(state.range(0))));
    for (auto _ : state) {
        document.editCell(firstDataRow, firstDataColumn, "1.5");
        // Undoing the edit means that the next iteration edits the same sheet again.
        document.undo();
    }
}
BENCHMARK(editAndUndo)->Arg(1)->Arg(20)->Unit(benchmark::kMicrosecond);

static void memory(benchmark::State &state) {
    for (auto _ : state) {
        // glibc counts large blocks that it maps separately in hblkhd, not in uordblks, so the sum
        // of both is needed. The sheet is still alive at the second reading.
        const std::size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
        const Sheet sheet = largeSheet();
        const std::size_t after = mallinfo2().uordblks + mallinfo2().hblkhd;
        state.counters["bytes a cell"] = static_cast<double>(after - before) / (rows * double(columns));
    }
}
BENCHMARK(memory)->Iterations(1)->Unit(benchmark::kMillisecond);
