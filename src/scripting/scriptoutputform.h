// What scripts write and draw. It stays from one run to the next.
#pragma once

#include "scripting/outputtable.h"
#include "scripting/outputtext.h"
#include "windows/analysiswindow.h"

namespace scripting {

class TscriptoutputForm : public AnalysisWindow {
public:
    TscriptoutputForm();

    void execute() override;
    void flush(); // shows what has been written to the text and the table

    OutputText *text;
    GraphView *graph;
    OutputTable *table;

private:
    void copy() override;
    void closeEvent(QCloseEvent *) override {} // it only hides
};

} // namespace scripting
