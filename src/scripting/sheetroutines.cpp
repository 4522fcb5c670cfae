/*
 * Lets scripts read the selected data and single columns of the sheet, and write cells. Writing
 * works on `sheet`, which reaches the document in `commit`, and only if a cell was set. The sheet
 * may hold spare rows at its end so that it needn't grow at each write; `rowsInUse` tells where
 * they begin, and they are dropped before the selection is read or the sheet committed.
 */
#include "scripting/sheetroutines.h"

#include "graphics/graphmodel.h"
#include "scripting/library/numericarrays.h"

namespace scripting {

namespace {

Value spreadsheetarrayProc(const Tmyarray &selected, const Call &) {
    return matrixOf(selected.numrows, selected.numcolumns, [&](int i, int j) { return selected.arr[i][j]; });
}

Value groups(const Tmyarray &selected, const Call &call) {
    const Integer k = call.integer(0);
    // Groups are counted from 1, while `groupFields` begins at 0. A number without a group gives 0
    // instead of an error.
    if (k < 1 || k > selected.numgroups) return 0;
    const num::TarrayI &nums = selected.*groupFields[k - 1].nums;
    return vectorOf(selected.numrows, [&](int i) { return static_cast<double>(nums[i]); });
}

Value symbols(const Tmyarray &selected, const Call &) {
    // `vectorOf` counts from 1 and the list of symbols from 0. A negative index is turned into 0.
    return vectorOf(selected.numrows,
                    [&](int i) { return std::max(0, symbolindex(selected.rowsymbols[i - 1])); });
}

// The list is a template argument, so that each instance is a plain function of the type that
// `ofSelection` takes.
template <QStringList Tmyarray::*names> Value labels(const Tmyarray &selected, const Call &) {
    return vectorOf((selected.*names).size(), [&](int i) { return (selected.*names)[i - 1]; });
}

} // namespace

SheetRoutines::SheetRoutines(Document &document, DialogRoutines &messages)
    : document(document), messages(messages), sheet(document.sheet()), rowsInUse(sheet.rowCount()) {}

void SheetRoutines::addTo(Library &library) {
    library.addRoutines({
        ofSelection("spreadsheet_array", 0, spreadsheetarrayProc),
        ofSelection("spreadsheet_groups", 1, groups),
        ofSelection("spreadsheet_symbols", 0, symbols),
        ofSelection("spreadsheet_rowlabels", 0, labels<&Tmyarray::rownames>),
        ofSelection("spreadsheet_columnlabels", 0, labels<&Tmyarray::colnames>),
        {"spreadsheet_column", 1, [this](const Call &c) { return spreadsheetcolumnProc(c.integer(0)); }},
        {"spreadsheet_set", 3, [this](const Call &c) { set(c.integer(0), c.integer(1), c.text(2)); }},
    });
}

void SheetRoutines::commit() {
    if (!written) return;
    dropSpareRows();
    document.commit(sheet);
}

// Gives 0 when the selection can't be used.
Builtin SheetRoutines::ofSelection(const char *name, std::size_t count,
                                   Value (*read)(const Tmyarray &, const Call &)) {
    return {name, count, [this, read](const Call &call) -> Value {
                QString message;
                // The selection is read at its first use and kept for the rest of the run, so
                // cells set later don't show in it. After a failure the next call tries again.
                if (!selectedarr) {
                    // Spare rows would otherwise count as part of the sheet to which the selection
                    // is fitted.
                    dropSpareRows();
                    selectedarr = getarray(sheet, document.selection().fitted(sheet), false, message);
                }
                if (selectedarr) return read(*selectedarr, call);
                messages.complain(call.machine, message);
                return 0;
            }};
}

Value SheetRoutines::spreadsheetcolumnProc(Integer number) const {
    if (number < 1) fail("The sheet's columns are counted from 1");
    if (number >= sheet.columnCount() - rowNameColumn) return 0;
    const int column = static_cast<int>(number) + rowNameColumn;
    // The search starts at the last row in use, not at the spare ones, and passes over the empty
    // cells at the column's end. Gaps further up keep their place: 5, a gap and 7 give three
    // values, the second `num::missing` if the cell has no value.
    int last = rowsInUse - 1;
    while (last > nameRow && sheet.cell(last, column).isEmpty()) --last;
    if (last == nameRow) return 0;
    return vectorOf(last - nameRow,
                    [&](int i) { return cellValue(sheet.cell(nameRow + i, column)).value_or(num::missing); });
}

void SheetRoutines::set(Integer row, Integer column, const QString &text) {
    // Row 0 holds the column names and column 0 the row names, so both can be written, but not the
    // corner where they meet.
    if (row < 0 || column < 0 || (row == 0 && column == 0))
        fail(QString("The sheet has no cell %1, %2").arg(row).arg(column));
    // Checked before the casts below, which could otherwise cut off a large number and hit another
    // cell.
    if (row > Sheet::maximumCells || column > Sheet::maximumCells) fail(Sheet::tooLarge);
    const int gridRow = static_cast<int>(row) + nameRow,
              gridColumn = static_cast<int>(column) + rowNameColumn;
    // The cell must exist before its old text is measured.
    grow(gridRow + 1, gridColumn + 1);
    // Negative when the new text is shorter. The account changes by two for each character of
    // difference: "abc" replaced by "abcdefg" adds 8.
    const qsizetype longer = text.size() - sheet.cell(gridRow, gridColumn).size();
    writtenTexts.resize(writtenTexts.size() + 2 * static_cast<double>(longer));
    sheet.setCell(gridRow, gridColumn, text);
    written = true;
}

void SheetRoutines::grow(Integer rowCount, Integer columnCount) {
    const Integer rows = std::max<Integer>(rowCount, rowsInUse),
                  columns = std::max<Integer>(columnCount, sheet.columnCount());
    if (rows > sheet.rowCount() || columns > sheet.columnCount()) {
        if (!Sheet::fits(rows, columns)) fail(Sheet::tooLarge);
        // The wider sheet may fit with the rows in use but not with the spare ones, so these are
        // given up before the columns grow.
        if (!Sheet::fits(sheet.rowCount(), columns)) dropSpareRows();
        sheet.growColumns(static_cast<int>(columns), defaultColumnName);
        // Rows grow by half as many again, so that writing row after row seldom resizes the sheet:
        // a need for 101 makes 151, unless the cell limit allows fewer.
        if (rows > sheet.rowCount())
            sheet.growRows(
                static_cast<int>(std::min<Integer>(rows + rows / 2, Sheet::maximumCells / columns)),
                defaultRowName);
    }
    // Takes the rows needed, not those made, so the surplus counts as spare.
    rowsInUse = static_cast<int>(rows);
}

void SheetRoutines::dropSpareRows() {
    if (sheet.rowCount() > rowsInUse) sheet.removeRows(rowsInUse, sheet.rowCount() - rowsInUse);
}

} // namespace scripting
