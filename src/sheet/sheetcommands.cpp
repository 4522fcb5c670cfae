#include "sheet/sheetcommands.h"

#include "dialogs/dialogs.h"
#include "document/rowscolumns.h"
#include "sheet/mainform.h"
#include "sheet/sheetview.h"
#include "windows/editwindow.h"

#include <QScrollBar>

#include <numeric>

MenuAction edits(EditResult (*command)(const Sheet &, const Selection &)) {
    return [command](TmainForm &mainForm) {
        applyEdit(command(mainForm.document.sheet(), mainForm.document.selection()));
    };
}

static void selectTable(TmainForm &mainForm) {
    mainForm.MainGrid->selectWritten(Selection::all(mainForm.document.sheet()));
}

MenuAction rearranges(EditResult (*command)(const Sheet &, const Selection &)) {
    return [command](TmainForm &mainForm) {
        Document &document = mainForm.document;
        if (applyEdit(command(document.sheet(), document.selection()))) selectTable(mainForm);
    };
}

MenuAction reshapes(EditResult (*command)(const Sheet &)) {
    return [command](TmainForm &mainForm) {
        if (!applyEdit(command(mainForm.document.sheet()))) return;
        selectTable(mainForm);
        mainForm.MainGrid->horizontalScrollBar()->setValue(0);
        mainForm.MainGrid->verticalScrollBar()->setValue(0);
    };
}

// What is selected after an insertion here: only what is new, for typing or "Paste".
static Selection inserted(const TmainForm &mainForm, const Selection &place, int newRows, int newColumns) {
    using enum Selection::Mode;
    const Sheet &sheet = mainForm.document.sheet();
    const int top = std::max(place.top, newRows > 0 ? firstDataRow : typeRow);
    const int left = std::max(place.left, newColumns > 0 ? firstDataColumn : colorColumn);
    if (place.mode == Cells) return Selection::cells(top, left, top, left);
    if (place.mode == Rows && newRows == 1) return Selection::ofRows(sheet, top, top);
    if (place.mode == Rows && newRows > 1) { // "Enter" and "Tab" would stay in the first of them
        const int first = mainForm.MainGrid->shownSheet().startOf(place).column;
        return Selection::cells(top, first, top, first);
    }
    if (place.mode != Columns || newColumns == 0) return place.fitted(sheet);
    QList<int> columns(newColumns);
    std::iota(columns.begin(), columns.end(), left);
    return Selection::ofColumns(sheet, columns);
}

MenuAction inserts(const QString &title, const QString &question,
                   EditResult (*command)(const Sheet &, const Selection &, int)) {
    return [=](TmainForm &mainForm) {
        const QString answer = dialogs().input(title, question, "1").value_or(QString()).trimmed();
        if (answer.isEmpty()) return;
        const auto count = readInteger(answer);
        if (!count) return dialogs().error("Invalid numerical value");
        Document &document = mainForm.document;
        const Selection place = document.selection();
        const Sheet before = document.sheet(), &after = document.sheet();
        if (!applyEdit(command(before, place, *count))) return;
        document.selectChanged(inserted(mainForm, place, after.rowCount() - before.rowCount(),
                                        after.columnCount() - before.columnCount()));
    };
}

void removeWhole(TmainForm &mainForm) {
    Document &document = mainForm.document;
    const Selection removed = document.selection();
    if (!applyEdit(removeSelected(document.sheet(), removed))) return;
    // Behind the data one goes on in an empty row or column, not in what stands before it.
    const Sheet::Extent used = document.sheet().used();
    const bool wereRows = removed.mode == Selection::Mode::Rows;
    if (wereRows ? removed.top <= used.row : removed.left <= used.column) return;
    const CellPosition next = mainForm.MainGrid->shownSheet().startOf(removed);
    document.makeRoom(next.row, next.column);
    document.selectChanged(Selection::cells(next.row, next.column, next.row, next.column));
}

MenuAction groups(const QString &title, const QString &question, EditResult (*command)(const Sheet &, int)) {
    return [=](TmainForm &mainForm) {
        const QString answer = dialogs().input(title, question, {}).value_or(QString());
        Document &document = mainForm.document;
        if (applyEdit(command(document.sheet(), readInteger(answer.trimmed()).value_or(0))))
            selectTable(mainForm);
    };
}
