// Script > Open scripting
#pragma once

#include "scripting/scripteditor.h"
#include "scripting/scriptoutputform.h"

class TscriptForm : public Window {
public:
    TscriptForm();

    void execute() { show(); }

private:
    void run();
    void open();
    void save();

    ScriptEditor *editor;
    QPushButton *closeButton;
    QString path; // last opened or saved
    bool running = false;
};
