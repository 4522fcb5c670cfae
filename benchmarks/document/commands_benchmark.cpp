// Commands on long sheets: the time must grow with the number of rows.
#include "document/evaluate.h"
#include "document/rowscolumns.h"

#include <benchmark/benchmark.h>

namespace {

Sheet numbers(int rows) {
    Sheet sheet(rows, 2);
    num::Random random;
    for (int row = firstDataRow; row < sheet.rowCount(); ++row)
        for (const int column : {4, 5}) sheet.setCell(row, column, generalNumber(random.ran1(), 4));
    return sheet;
}

template <class Command> void run(benchmark::State &state, Command command) {
    const Sheet sheet = numbers(static_cast<int>(state.range(0)));
    const Selection selection = Selection::ofColumns(sheet, {4, 5});
    for (auto _ : state) benchmark::DoNotOptimize(command(sheet, selection));
    state.SetComplexityN(state.range(0));
}

void Expression(benchmark::State &state) {
    num::Generators generators;
    run(state, [&](const Sheet &sheet, const Selection &selection) {
        return evaluate(sheet, selection, "ln(x + 1) / %B - mean", generators);
    });
}
void Sort(benchmark::State &state) { run(state, sortAscending); }
void RemoveUninformative(benchmark::State &state) {
    run(state, [](const Sheet &sheet, const Selection &) {
        return removeUninformative(sheet, {.constant = true}, {.allZero = true});
    });
}
BENCHMARK(Expression)->Range(1000, 100'000)->Complexity();
BENCHMARK(Sort)->Range(1000, 100'000)->Complexity();
BENCHMARK(RemoveUninformative)->Range(1000, 100'000)->Complexity();

} // namespace
