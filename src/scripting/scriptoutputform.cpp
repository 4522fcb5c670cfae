/*
 * Shows a script's text, graphic and table as pages of one window, and passes `flush` on to the
 * text and the table.
 */
#include "scripting/scriptoutputform.h"

#include <QClipboard>

namespace scripting {

TscriptoutputForm::TscriptoutputForm() : AnalysisWindow("Script output") {
    addPage("Text");
    text = addView(new OutputText);
    addPage("Graphic");
    graph = addGraph();
    addPage("Table");
    table = addView(new OutputTable);
    resize(720, 520);
}

void TscriptoutputForm::execute() {
    present();
    bringToFront();
}

void TscriptoutputForm::flush() {
    text->flush();
    table->flush();
}

void TscriptoutputForm::copy() {
    if (visibleView() != text) return AnalysisWindow::copy();
    QTextCursor copied = text->textCursor();
    // With nothing selected the whole text is copied. The cursor is a copy, so the view's own
    // selection stays as it was.
    if (!copied.hasSelection()) copied.select(QTextCursor::Document);
    QGuiApplication::clipboard()->setMimeData(plainData(copied));
}

} // namespace scripting
