#include "document/search.h"

// Blanks in a cell can't be seen.
static bool looksEmpty(const QString &cell) { return QStringView(cell).trimmed().isEmpty(); }

bool SearchText::matches(const QString &cell) const {
    if (meansEmpty() && looksEmpty(cell)) return true;
    const auto sensitivity = matchCase ? Qt::CaseSensitive : Qt::CaseInsensitive;
    if (!wholeCells) return !text.isEmpty() && cell.contains(text, sensitivity);
    return cell.compare(text, sensitivity) == 0 // or but for the blanks around it, which nobody sees
        || QStringView(cell).trimmed().compare(text, sensitivity) == 0;
}

std::optional<CellPosition> Search::find(const Sheet &sheet, const SearchText &wanted, CellPosition first,
                                         Direction direction) {
    const int rows = sheet.rowCount() - first.row, columns = sheet.columnCount() - first.column;
    if (rows < 1 || columns < 1) return std::nullopt;
    const qint64 cells = qint64(rows) * columns;
    const auto position = [&](qint64 index) {
        index = (index + cells) % cells;
        return CellPosition{first.row + static_cast<int>(index % rows),
                            first.column + static_cast<int>(index / rows)};
    };

    const int row = std::clamp(next.row, first.row, sheet.rowCount() - 1) - first.row;
    const int column = std::clamp(next.column, first.column, sheet.columnCount() - 1) - first.column;
    const qint64 start = qint64(column) * rows + row;
    const int step = direction == Direction::Forward ? 1 : -1;
    for (qint64 i = 0; i < cells; ++i) {
        const CellPosition cell = position(start + step * i);
        if (!wanted.matches(sheet.cell(cell.row, cell.column))) continue;
        next = position(start + step * (i + 1));
        return cell;
    }
    return std::nullopt;
}

EditResult replaceSelected(const Sheet &sheet, const Selection &selected, const SearchText &wanted,
                           const QString &replacement) {
    const Selection selection = wanted.meansEmpty() ? selected.withinData(sheet) : selected;
    const auto sensitivity = wanted.matchCase ? Qt::CaseSensitive : Qt::CaseInsensitive;
    const bool hasData = selection.bottom >= firstDataRow; // and isn't selected for the types
    const int top = std::max(selection.top, hasData ? nameRow : typeRow);
    Sheet result = sheet;
    bool found = false;
    // Of thousands, unless it is a cell of its own.
    bool isSeparator = replacement.isEmpty() && (wanted.text == "." || wanted.text == ",");
    QString otherNumber; // 0 was to become 0.5, and 10 became 10.5
    for (int column = std::max(selection.left, 1); column <= selection.right; ++column) {
        if (!selection.hasColumn(column)) continue;
        for (int row = top; row <= selection.bottom; ++row) {
            const QString &cell = sheet.cell(row, column);
            if (wanted.meansEmpty() ? !looksEmpty(cell) : !wanted.matches(cell)) continue;
            found = true;
            isSeparator &= QStringView(cell).trimmed() != wanted.text;
            const bool whole = wanted.meansEmpty() || wanted.wholeCells;
            const QString text =
                whole ? replacement : QString(cell).replace(wanted.text, replacement, sensitivity);
            if (otherNumber.isEmpty() && text != replacement && readNumber(cell)
                && readNumber(cell) != readNumber(text))
                otherNumber = cell + " has become " + text;
            result.setCell(row, column, text);
        }
    }
    if (!found)
        return EditResult::refused(selected.isOneCell() ? "Not found in the selected cell" : "Not found");
    if (otherNumber.isEmpty() || isSeparator) return result;
    return {result,
            otherNumber + ". To replace whole values only, undo this and tick \"Match whole cells only\""};
}
