#include "sheet/sheetcommands.h"

#include "dialogs/dialogs.h"
#include "document/rowscolumns.h"
#include "sheet/mainform.h"
#include "sheet/sheetview.h"
#include "windows/editwindow.h"

#include <QScrollBar>

MenuAction edits(EditResult (*command)(const Sheet &, const Selection &)) {
    return [command](TmainForm &mainForm) {
        applyEdit(command(mainForm.document.sheet(), mainForm.document.selection()));
    };
}

static void selectTable(Document &document) { document.selectChanged(Selection::all(document.sheet())); }

MenuAction rearranges(EditResult (*command)(const Sheet &, const Selection &)) {
    return [command](TmainForm &mainForm) {
        Document &document = mainForm.document;
        if (applyEdit(command(document.sheet(), document.selection()))) selectTable(document);
    };
}

MenuAction reshapes(EditResult (*command)(const Sheet &)) {
    return [command](TmainForm &mainForm) {
        if (!applyEdit(command(mainForm.document.sheet()))) return;
        selectTable(mainForm.document);
        mainForm.MainGrid->horizontalScrollBar()->setValue(0);
        mainForm.MainGrid->verticalScrollBar()->setValue(0);
    };
}

MenuAction inserts(const QString &title, const QString &question,
                   EditResult (*command)(const Sheet &, const Selection &, int)) {
    return [=](TmainForm &mainForm) {
        const QString answer = dialogs().input(title, question, "1").value_or(QString()).trimmed();
        if (answer.isEmpty()) return;
        const auto count = readInteger(answer);
        if (!count) return dialogs().error("Invalid numerical value");
        Document &document = mainForm.document;
        Selection place = document.selection(); // it stays on the new cells, for typing or "Paste"
        if (!applyEdit(command(document.sheet(), place, *count))) return;
        if (place.mode == Selection::Mode::Rows) { // "Enter" and "Tab" would stay in the first of them
            const int column = mainForm.MainGrid->firstShown().column;
            place = Selection::cells(place.top, column, place.top, column);
        }
        document.selectChanged(place.fitted(document.sheet()));
    };
}

void removeWhole(TmainForm &mainForm) {
    Document &document = mainForm.document;
    const Selection removed = document.selection();
    if (!applyEdit(removeSelected(document.sheet(), removed))) return;
    CellPosition next;
    if (removed.top >= document.sheet().rowCount())
        next.row = document.emptyRow();
    else if (removed.left >= document.sheet().columnCount())
        next.column = document.emptyColumn();
    else
        return;
    // It was the end: one goes on there, not in what stands before it.
    document.selectChanged(Selection::cells(next.row, next.column, next.row, next.column));
}

MenuAction groups(const QString &title, const QString &question, EditResult (*command)(const Sheet &, int)) {
    return [=](TmainForm &mainForm) {
        const QString answer = dialogs().input(title, question, {}).value_or(QString());
        Document &document = mainForm.document;
        if (applyEdit(command(document.sheet(), readInteger(answer.trimmed()).value_or(0))))
            selectTable(document);
    };
}
