// Stands in for the program's dialogs: keeps what they say and gives the answers set in advance.
#pragma once

#include "dialogs/dialogs.h"

class TestDialogs : public Dialogs {
public:
    TestDialogs() { replaceDialogs(this); }
    ~TestDialogs() override { replaceDialogs(nullptr); }

    QStringList messages; // of every kind, questions included
    QStringList answers;  // "OK", "Yes", "No", a typed text, a path; without one: Cancel
    // For a test that can't tell how often it is asked.
    QString everyNumber, everyYesOrNo, everyFile;
    QString filter; // of the next save dialog, a part of its text

    void error(const QString &text) override; // fails the test when it reports a fault of the program
    void warning(const QString &text) override { messages.append(text); }
    void information(const QString &text) override { messages.append(text); }
    bool confirm(const QString &text) override;
    Answer ask(const QString &text) override;
    std::optional<QString> input(const QString &title, const QString &label, const QString &text) override;
    QString openFile(const QString &title, const QString &folder, const QStringList &filters) override;
    SaveChoice saveFile(const QString &title, const QString &path, const QStringList &filters) override;
    bool print(QPrinter &printer) override;

private:
    QString next(const QString &otherwise = {}) {
        return answers.isEmpty() ? otherwise : answers.takeFirst();
    }
};
