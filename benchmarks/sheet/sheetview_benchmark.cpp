// The main window's grid with a sheet of 100,000 rows and 20 columns of numbers.
#include "sheet/sheetview.h"

#include <QApplication>
#include <QKeyEvent>
#include <QScrollBar>

#include <benchmark/benchmark.h>

static Sheet largeSheet() {
    Sheet sheet(100'000, 20);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        for (int row = firstDataRow; row < sheet.rowCount(); ++row)
            sheet.setCell(row, column, QString::number((row * 7919 + column * 104729) % 1'000'003 / 1000.0));
    return sheet;
}

// Lets the view react to pending changes first, then paints all of it into a pixmap, so that the
// drawing is timed whether or not the screen shows it.
static void draw(SheetView &view) {
    QCoreApplication::processEvents();
    benchmark::DoNotOptimize(view.grab());
}

// A document with the large sheet and a visible view of it. The view refers to the document, so
// the document has to be declared first: it is then made before the view and destroyed after it.
struct Shown {
    Shown() {
        document.commit(largeSheet());
        view.resize(1900, 1000);
        view.show();
    }

    Document document;
    SheetView view{document};
};

static void scroll(benchmark::State &state) {
    Shown shown;
    // Everything is selected, so the drawing of the selection is timed as well.
    shown.view.selectAll();
    int position = 0;
    for (auto _ : state) {
        shown.view.verticalScrollBar()->setValue(position += 997);
        draw(shown.view);
    }
}
BENCHMARK(scroll)->Unit(benchmark::kMillisecond);

static void selectColumns(benchmark::State &state) {
    Shown shown;
    int column = 0;
    for (auto _ : state) {
        // Moves the selection by one column per iteration and starts again after ten, so that two
        // successive drawings differ.
        column = (column + 1) % 10;
        shown.document.select(Selection::ofColumns(shown.document.sheet(), {4 + column, 6 + column}));
        draw(shown.view);
    }
}
BENCHMARK(selectColumns)->Unit(benchmark::kMillisecond);

static void commitAndUndo(benchmark::State &state) {
    Shown shown;
    for (auto _ : state) {
        // Changes a copy and commits it as a new state. The undo at the end brings the former
        // sheet back, so the next iteration moves the same row again.
        Sheet sheet = shown.document.sheet();
        sheet.moveRow(3, 500);
        shown.document.commit(std::move(sheet));
        draw(shown.view);
        shown.document.undo();
        draw(shown.view);
    }
}
BENCHMARK(commitAndUndo)->Unit(benchmark::kMillisecond);

static void enterBehindManyRows(benchmark::State &state) {
    Document document;
    document.commit(Sheet(600'000, 20));
    SheetView view(document);
    view.show();
    const int last = document.sheet().rowCount() - 1;
    // Puts the cursor in the first data column of the last row, behind all the others.
    document.select(Selection::cells(last, firstDataColumn, last, firstDataColumn));
    const auto enter = [&view] {
        QKeyEvent key(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
        // sendEvent returns after the view has handled the key, so the whole reaction falls within
        // the iteration. A posted event would wait for the event loop.
        QCoreApplication::sendEvent(&view, &key);
    };
    enter(); // "Undo" keeps the sheet as it was, so the first one copies it
    for (auto _ : state) enter();
}
BENCHMARK(enterBehindManyRows)->Unit(benchmark::kMillisecond);

int main(int argc, char **argv) {
    // Has to exist before a benchmark creates a view, and is shared by all of them. Qt takes its
    // own options out of argv here, and Initialize then looks for those of the benchmark library.
    const QApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
