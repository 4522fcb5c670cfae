// Opening and saving a sheet of 100,000 x 20 numbers. Beside it, in R:
//   x <- as.data.frame(matrix(rnorm(2e6), ncol = 20))
//   system.time(write.table(x, "x.txt", sep = "\t")); system.time(read.delim("x.txt"))
#include "document/numbertext.h"
#include "formats/native.h"
#include "formats/reading.h"
#include "numerics/random.h"

#include <benchmark/benchmark.h>

static DocumentState numbers() {
    DocumentState state;
    state.sheet = Sheet(100'000, 20);
    num::Random random;
    for (int row = firstDataRow; row < state.sheet.rowCount(); ++row)
        for (int column = firstDataColumn; column < state.sheet.columnCount(); ++column)
            state.sheet.setCell(row, column, generalNumber(random.gasdev()));
    return state;
}

static void open(benchmark::State &run) {
    const QByteArray bytes = writeNative(numbers());
    const DocumentState empty;
    for (auto _ : run) {
        Notices notices;
        DocumentState state = readNative(bytes, empty, notices);
        fixgrid(state.sheet);
        benchmark::DoNotOptimize(state);
    }
}
BENCHMARK(open)->Unit(benchmark::kMillisecond);

static void save(benchmark::State &run) {
    const DocumentState state = numbers();
    for (auto _ : run) benchmark::DoNotOptimize(writeNative(state));
}
BENCHMARK(save)->Unit(benchmark::kMillisecond);
