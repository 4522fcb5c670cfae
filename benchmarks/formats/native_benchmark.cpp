// Opening and saving sheets of 10,000 and 100,000 x 20 numbers. Beside the larger, in R:
//   x <- as.data.frame(matrix(rnorm(2e6), ncol = 20))
//   system.time(write.table(x, "x.txt", sep = "\t")); system.time(read.delim("x.txt"))
#include "document/numbertext.h"
#include "formats/native.h"
#include "formats/reading.h"
#include "numerics/resampling/random.h"

#include <benchmark/benchmark.h>

// The benchmark's argument is the number of rows. The default generator gives the same deviates in
// each run, so opening and saving work on equal sheets.
static DocumentState numbers(const benchmark::State &run) {
    DocumentState state;
    state.sheet = Sheet(static_cast<int>(run.range(0)), 20);
    num::Random random;
    for (int row = firstDataRow; row < state.sheet.rowCount(); ++row)
        for (int column = firstDataColumn; column < state.sheet.columnCount(); ++column)
            state.sheet.setCell(row, column, generalNumber(random.gasdev()));
    return state;
}

static void open(benchmark::State &run) {
    // The file is written once, before the clock starts, and stays in memory: no disk access
    // enters the time.
    const QByteArray bytes = writeNative(numbers(run));
    const DocumentState empty;
    for (auto _ : run) {
        Notices notices;
        DocumentState state = readNative(bytes, empty, notices);
        // Counted as a part of opening, as the sheet is handed on after this step.
        fixgrid(state.sheet);
        benchmark::DoNotOptimize(state);
    }
}
BENCHMARK(open)->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);

static void save(benchmark::State &run) {
    const DocumentState state = numbers(run);
    // Saving ends with the bytes in memory; they are not written to disk.
    for (auto _ : run) benchmark::DoNotOptimize(writeNative(state));
}
BENCHMARK(save)->Arg(10'000)->Arg(100'000)->Unit(benchmark::kMillisecond);
