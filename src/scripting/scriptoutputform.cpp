#include "scripting/scriptoutputform.h"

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

void TscriptoutputForm::copy() { visibleView() == text ? text->copy() : AnalysisWindow::copy(); }

} // namespace scripting
