// From the choice of "Stacked area" to its picture, on a usual screen and on one of twice as many pixels a
// side.
#include "document/numbertext.h"
#include "graphics/graphview.h"
#include "plots/stackedchartform.h"

#include <QApplication>
#include <QComboBox>

#include <benchmark/benchmark.h>

#include <cmath>

using namespace plots;

namespace {

// The argument is the scale factor of the screen. The sheet is filled and the window opened before
// the loop, which leaves the change of style and the drawing to be timed.
void stackedArea(benchmark::State &state) {
    int argc = 0;
    // Qt reads this variable when the application is created, so it has to be set before. Each
    // call makes an application of its own and thus gets its own scale.
    qputenv("QT_SCALE_FACTOR", QByteArray::number(static_cast<int>(state.range(0))));
    const QApplication application(argc, nullptr);
    constexpr int rows = 50'000, columns = 5;
    Sheet sheet(rows, columns);
    num::Random random;
    for (int j = 0; j < columns; ++j)
        for (int i = 0; i < rows; ++i)
            sheet.setCell(firstDataRow + i, firstDataColumn + j,
                          generalNumber(std::fabs(random.gasdev()), 4));
    Workspace workspace;
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));

    TstackedchartForm window;
    window.execute();
    auto *style = window.findChild<QComboBox *>();
    for (auto _ : state) {
        style->setCurrentText("Stacked area");
        // Setting the text from code does not emit activated, which Qt keeps for a choice by the
        // user, so the signal is sent by hand.
        emit style->activated(style->currentIndex());
        benchmark::DoNotOptimize(window.findChild<GraphView *>()->bitmap());
    }
    // Five columns should give five graphic objects. Another number means that something else than
    // the areas was timed.
    if (window.findChild<GraphView *>()->graph().grobjects.size() != columns) state.SkipWithError("No areas");
}
BENCHMARK(stackedArea)->Arg(1)->Arg(2)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
