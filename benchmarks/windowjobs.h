// What a user does with a window, to be timed from the click to the filled window.
#pragma once

#include "graphics/graphview.h"
#include "windows/analysiswindow.h"
#include "windows/workspace.h"

#include <QCoreApplication>
#include <QPushButton>

// Types the numbers into the sheet and selects them.
inline void select(Workspace &workspace, const num::TarrayDD &data) {
    Sheet sheet(data.rows(), data.columns());
    for (int i = 1; i <= data.rows(); ++i)
        for (int j = 1; j <= data.columns(); ++j)
            sheet.setCell(firstDataRow + i - 1, firstDataColumn + j - 1, generalNumber(data[i][j], 6));
    workspace.document.commit(sheet);
    workspace.document.select(Selection::ofRows(sheet, firstDataRow, sheet.rowCount() - 1));
}

inline void fill(AnalysisWindow &window) {
    while (window.isProcessing()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    for (auto *graph : window.findChildren<GraphView *>()) graph->bitmap();
}

inline void press(AnalysisWindow &window, const QString &caption) {
    for (auto *button : window.findChildren<QPushButton *>())
        if (button->text() == caption) button->click();
    fill(window);
}
