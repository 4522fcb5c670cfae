// Script > Open scripting
#pragma once

#include "scripting/scripteditor.h"
#include "scripting/scriptoutputform.h"

namespace scripting {

class TscriptForm : public Window {
public:
    TscriptForm();

    void execute() { show(); }

private:
    void run();
    void open();
    void save();
    void setSaved(const QString &file);

    ScriptEditor *editor;
    QPushButton *runButton, *closeButton;
    QString path, savedText; // last opened or saved
};

} // namespace scripting
