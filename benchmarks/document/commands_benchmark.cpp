// Commands on large sheets: the time must grow with the number of rows, or of columns where those are many.
#include "document/block.h"
#include "document/evaluate.h"
#include "document/rearrange.h"
#include "document/rowscolumns.h"

#include <QMimeData>
#include <benchmark/benchmark.h>

namespace {

// Fills columns 4 and 5 with random numbers. The generator starts from its default state, so a
// given size gives the same sheet in each run.
Sheet numbers(int rows) {
    Sheet sheet(rows, 2);
    num::Random random;
    for (int row = firstDataRow; row < sheet.rowCount(); ++row)
        for (const int column : {4, 5}) sheet.setCell(row, column, generalNumber(random.ran1(), 4));
    return sheet;
}

// Every row has a value of its own in column A.
Sheet distinct(int rows) {
    Sheet sheet(rows, 2);
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        sheet.setCell(row, 4, QString::number(row));
        sheet.setCell(row, 5, "1");
    }
    return sheet;
}

// The sheet is const and the command's result is thrown away, so each iteration starts from the
// same input. The complexity is fitted against the benchmark's argument, not against the sheet's
// own row count.
template <class Command> void run(benchmark::State &state, const Sheet &sheet, Command command) {
    const Selection selection = Selection::ofColumns(sheet, {4, 5});
    for (auto _ : state) benchmark::DoNotOptimize(command(sheet, selection));
    state.SetComplexityN(state.range(0));
}

template <class Command> void run(benchmark::State &state, Command command) {
    run(state, numbers(static_cast<int>(state.range(0))), command);
}

void Expression(benchmark::State &state) {
    num::Generators generators;
    // One set of generators, made outside the loop, is handed to all evaluations.
    run(state, [&](const Sheet &sheet, const Selection &selection) {
        return evaluate(sheet, selection, "ln(x + 1) / %B - mean", generators);
    });
}
void Sort(benchmark::State &state) { run(state, sortAscending); }
void RemoveUninformative(benchmark::State &state) {
    // The selection goes unused here: the command gets the whole sheet.
    run(state, [](const Sheet &sheet, const Selection &) {
        return removeUninformative(sheet, {.constant = true}, {.allZero = true});
    });
}
void CopyAndPaste(benchmark::State &state) {
    run(state, [](const Sheet &sheet, const Selection &selection) {
        // The block goes back to the top left corner it was copied from. Copying and pasting are
        // both inside the time.
        return pasted(sheet, *copied(sheet, selection), selection.top, selection.left);
    });
}
void DistinctValues(benchmark::State &state) {
    // With 1,000 rows, column 4 has 1,000 different values and column 5 just one, so a search
    // through all earlier values for each row would show up as quadratic time.
    run(state, distinct(static_cast<int>(state.range(0))), contingencyTable);
}
void GroupLabels(benchmark::State &state) {
    Sheet sheet = distinct(static_cast<int>(state.range(0)));
    // The type has to be set before the run, which takes the sheet as const. Each row is then a
    // group of its own.
    sheet.setCell(typeRow, 4, "Group");
    QString message;
    run(state, sheet, [&](const Sheet &sheet, const Selection &selection) {
        return getarray(sheet, selection, false, message);
    });
}
void StackGroups(benchmark::State &state) { // among 12 columns of measurements
    const int rows = static_cast<int>(state.range(0));
    Sheet sheet(rows, 13);
    num::Random random;
    sheet.setCell(typeRow, 4, "Group");
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        // The groups alternate, so no two neighbouring rows belong together and stacking has to
        // gather rows from all over the sheet.
        sheet.setCell(row, 4, row % 2 ? "a" : "b");
        for (int column = 5; column < sheet.columnCount(); ++column)
            sheet.setCell(row, column, generalNumber(random.ran1(), 15));
    }
    run(state, sheet, stackGroups);
}
void RemoveColumns(benchmark::State &state) {
    // Here the argument counts columns, and the ten rows stay fixed. Every other column is
    // selected, so the removed ones are scattered; moving all later columns once for each removal
    // would take quadratic time.
    const Sheet sheet(10, static_cast<int>(state.range(0)));
    QList<int> everyOther;
    for (int column = firstDataColumn; column < sheet.columnCount(); column += 2) everyOther.append(column);
    const Selection selection = Selection::ofColumns(sheet, everyOther);
    for (auto _ : state) benchmark::DoNotOptimize(removeSelected(sheet, selection));
    state.SetComplexityN(state.range(0));
}
// Range steps by powers of eight between its ends: 1,000, 4,096, 32,768 and 100,000.
BENCHMARK(Expression)->Range(1000, 100'000)->Complexity();
BENCHMARK(Sort)->Range(1000, 100'000)->Complexity();
BENCHMARK(RemoveUninformative)->Range(1000, 100'000)->Complexity();
BENCHMARK(CopyAndPaste)->Range(1000, 100'000)->Complexity();
BENCHMARK(DistinctValues)->Range(1000, 100'000)->Complexity();
BENCHMARK(StackGroups)->Range(1000, 100'000)->Complexity();
BENCHMARK(GroupLabels)->Range(1000, 100'000)->Complexity();
BENCHMARK(RemoveColumns)->Range(1000, 100'000)->Complexity();

} // namespace
