#include "sheet/sheetcommands.h"

#include "dialogs/dialogs.h"
#include "sheet/mainform.h"
#include "sheet/sheetview.h"
#include "windows/editwindow.h"

#include <QScrollBar>

MenuAction edits(EditResult (*command)(const Sheet &, const Selection &)) {
    return [command](TmainForm &mainForm) {
        applyEdit(command(mainForm.document.sheet(), mainForm.document.selection()));
    };
}

MenuAction reshapes(EditResult (*command)(const Sheet &)) {
    return [command](TmainForm &mainForm) {
        if (!applyEdit(command(mainForm.document.sheet()))) return;
        mainForm.MainGrid->horizontalScrollBar()->setValue(0);
        mainForm.MainGrid->verticalScrollBar()->setValue(0);
    };
}

MenuAction inserts(const QString &title, const QString &question,
                   EditResult (*command)(const Sheet &, const Selection &, int)) {
    return [=](TmainForm &mainForm) {
        const QString one("1"); // also when cancelled, as users of this command are used to
        const QString answer = dialogs().input(title, question, one).value_or(one).trimmed();
        if (answer.isEmpty()) return;
        if (const auto count = readInteger(answer))
            applyEdit(command(mainForm.document.sheet(), mainForm.document.selection(), *count));
        else
            dialogs().error("Invalid numerical value");
    };
}

MenuAction groups(const QString &title, const QString &question, EditResult (*command)(const Sheet &, int)) {
    return [=](TmainForm &mainForm) {
        const QString answer = dialogs().input(title, question, {}).value_or(QString());
        applyEdit(command(mainForm.document.sheet(), readInteger(answer.trimmed()).value_or(0)));
    };
}
