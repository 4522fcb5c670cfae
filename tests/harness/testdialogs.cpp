/*
 * Plays the user by taking replies from the front of answers, so a test must queue them in the
 * order the dialogs appear. Errors and questions are logged before a reply is taken; the input and
 * file dialogs log nothing.
 */
#include "harness/testdialogs.h"

#include <QPrinter>

#include <gtest/gtest.h>

void TestDialogs::error(const QString &text) {
    EXPECT_FALSE(text.startsWith("Unexpected error")) << text.toStdString();
    messages.append(text);
}

bool TestDialogs::confirm(const QString &text) {
    messages.append(text);
    return next() == "OK";
}

Answer TestDialogs::ask(const QString &text) {
    messages.append(text);
    const QString answer = next(everyYesOrNo);
    return answer == "Yes" ? Answer::Yes : answer == "No" ? Answer::No : Answer::Cancel;
}

std::optional<QString> TestDialogs::input(const QString &, const QString &, const QString &) {
    // Null means cancelled; a queued empty text still counts as typed.
    return answers.isEmpty() && everyNumber.isEmpty() ? std::nullopt : std::optional(next(everyNumber));
}

QString TestDialogs::openFile(const QString &, const QString &, const QStringList &) {
    return next(everyFile);
}

Dialogs::SaveChoice TestDialogs::saveFile(const QString &, const QString &, const QStringList &filters) {
    SaveChoice choice{next(), 0};
    // The last filter that matches wins; without a match the index stays 0.
    for (int i = 0; i < filters.size(); ++i)
        if (!filter.isEmpty() && filters[i].contains(filter)) choice.filter = i;
    return choice;
}

bool TestDialogs::print(QPrinter &printer) {
    const QString path = next();
    printer.setOutputFileName(path);
    return !path.isEmpty();
}
