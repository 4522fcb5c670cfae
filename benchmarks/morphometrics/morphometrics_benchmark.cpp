// From the command to the filled window or sheet. The same jobs in R: peers.R.
#include "morphometrics/landmarks/landmarkpcaform.h"
#include "morphometrics/landmarks/procrustesform.h"
#include "morphometrics/outlines/efapcaform.h"
#include "morphometrics/outlines/hangleform.h"

#include "document/numbertext.h"

#include <QApplication>

#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>
#include <thread>

using namespace morphometrics;

namespace {

using Coordinate = double (*)(int column, int columns);

// Scattered but fixed positions between -1 and 1. The second parameter is there to fit the
// Coordinate type.
double landmark(int column, int) { return std::sin(1.7 * column * column); }

// Even columns hold x and odd ones y, so both divisions by 2 are meant to drop the remainder. Of
// 400 columns, 100 and 101 are point 50 of 200: t is pi / 2, the radius 1.1, and the point (0,
// 1.1). x is stretched twofold.
double outline(int column, int columns) {
    const double t = 2 * std::numbers::pi * (column / 2) / (columns / 2);
    return (1 + 0.2 * std::cos(3 * t) + 0.1 * std::sin(5 * t)) * (column % 2 ? std::sin(t) : 2 * std::cos(t));
}

// Each row is one specimen: the mean shape plus its own normal noise. The sheet is committed
// before its rows are selected, because the selection refers to the document's current sheet.
void select(Workspace &workspace, int rows, int columns, Coordinate mean, double noise) {
    Sheet sheet(rows, columns);
    num::Random random;
    for (int j = 0; j < columns; ++j)
        for (int i = 0; i < rows; ++i)
            sheet.setCell(firstDataRow + i, firstDataColumn + j,
                          generalNumber(mean(j, columns) + noise * random.gasdev(), 7));
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));
}

void startApplication() {
    // Qt allows one application at a time, and several benchmarks run in this process. The statics
    // create it at the first call and keep it, with its argc, until the end.
    static int argc = 0;
    static const QApplication application(argc, nullptr);
}

// Clicks all buttons with exactly this caption; if there is none, nothing happens.
void press(QWidget &window, const QString &caption) {
    for (auto *button : window.findChildren<QAbstractButton *>())
        if (button->text() == caption) button->click();
}

// The events have to be handled while waiting, so that what the calculation posts to this thread
// can arrive. The last call takes up events queued just before the processing ended.
void wait(const AnalysisWindow &window) {
    while (window.isProcessing()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        QApplication::processEvents();
    }
    QApplication::processEvents();
}

void procrustes(benchmark::State &state) {
    startApplication();
    for (auto _ : state) {
        // A new workspace for each iteration, outside the time, so that what "OK" does to the
        // document can't carry over to the next.
        state.PauseTiming();
        Workspace workspace;
        select(workspace, 2000, 150, landmark, 0.05);
        state.ResumeTiming();
        TprocrustesForm window;
        window.execute();
        press(window, "3D");
        press(window, "OK");
    }
}

void relativeWarps(benchmark::State &state) {
    startApplication();
    Workspace workspace;
    select(workspace, 200, 60, landmark, 0.05);
    for (auto _ : state) {
        TlandpcaForm window;
        for (auto *field : window.findChildren<QLineEdit *>())
            if (dynamic_cast<CountField *>(field)) field->setText("1000");
        window.execute();
        wait(window);
    }
}

void efaComponents(benchmark::State &state) {
    startApplication();
    Workspace workspace;
    // 1,000 outlines of 500 points each.
    select(workspace, 1000, 1000, outline, 0.002);
    for (auto _ : state) {
        TefaPCAForm window;
        window.execute();
        press(window, "Compute");
        wait(window);
    }
}

void matchOutlines(benchmark::State &state, Start start) {
    startApplication();
    Workspace workspace;
    select(workspace, 200, 400, outline, 0.005);
    for (auto _ : state) {
        ThangleForm window;
        for (auto *list : window.findChildren<QComboBox *>())
            if (auto *starts = dynamic_cast<Choice<Start> *>(list)) starts->setValue(start);
        window.execute();
        wait(window);
    }
}

BENCHMARK(procrustes)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(relativeWarps)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(efaComponents)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(matchOutlines, Hmatch, Start::Hmatch)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(matchOutlines, Htree, Start::Htree)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
