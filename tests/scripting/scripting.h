// The program with its script window open.
#pragma once

#include "harness/darv.h"
#include "scripting/scripteditor.h"

#include <gtest/gtest.h>

class Scripting : public testing::Test {
protected:
    // Gives the lines of the "Text" tab, which is emptied first.
    QStringList run(const QString &source) {
        editor->setPlainText("cleartext; " + source);
        window.press("Run");
        return output().text().split(u'\n', Qt::SkipEmptyParts);
    }

    QString errorOf(const QString &source) {
        run(source);
        return darv.messages().join(" | ");
    }

    static OpenWindow output() { return OpenWindow(Window::all().last()); }

    Darv darv;
    OpenWindow window = darv.choose("Script", "Open scripting");
    scripting::ScriptEditor *editor =
        static_cast<scripting::ScriptEditor *>(window->findChild<QPlainTextEdit *>());
};
