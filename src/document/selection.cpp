#include "document/selection.h"

#include <QHash>
#include <QSet>

#include <algorithm>
#include <tuple>

Selection Selection::cells(int top, int left, int bottom, int right) {
    return {Mode::Cells,           std::min(top, bottom), std::min(left, right),
            std::max(top, bottom), std::max(left, right), {}};
}

Selection Selection::all(const Sheet &sheet) {
    return {Mode::All, typeRow, colorColumn, sheet.rowCount() - 1, sheet.columnCount() - 1, {}};
}

Selection Selection::ofRows(const Sheet &sheet, int first, int last) {
    return {Mode::Rows, std::min(first, last), 1, std::max(first, last), sheet.columnCount() - 1, {}};
}

Selection Selection::ofColumns(const Sheet &sheet, QList<int> columns) {
    std::sort(columns.begin(), columns.end());
    return {Mode::Columns, 1, columns.first(), sheet.rowCount() - 1, columns.last(), columns};
}

std::optional<Selection> Selection::ofChange(const Sheet &before, const Sheet &sheet) {
    std::optional<Selection> result;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        const QList<QString> &now = sheet.column(column);
        const QList<QString> then = column < before.columnCount() ? before.column(column) : QList<QString>();
        if (now.constData() == then.constData()) continue; // shared
        for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
            if (now[row - 1] == then.value(row - 1)) continue;
            if (!result) result = cells(row, column, row, column);
            result->top = std::min(result->top, row);
            result->bottom = std::max(result->bottom, row);
            result->right = column;
        }
    }
    return result;
}

Selection Selection::fitted(const Sheet &sheet) const {
    const int lastRow = sheet.rowCount() - 1, lastColumn = sheet.columnCount() - 1;
    if (top > lastRow || left > lastColumn) return {};
    switch (mode) {
    case Mode::Cells:
        return cells(top, left, std::min(bottom, lastRow), std::min(right, lastColumn));
    case Mode::Rows:
        return ofRows(sheet, top, std::min(bottom, lastRow));
    case Mode::All:
        return all(sheet);
    case Mode::Columns:
        break;
    }
    QList<int> rest = columns;
    rest.removeIf([lastColumn](int column) { return column > lastColumn; });
    return ofColumns(sheet, rest);
}

Selection Selection::following(const Sheet &before, const Sheet &sheet) const {
    return onItsColumns(before, sheet).value_or(fitted(sheet));
}

std::optional<Selection> Selection::onItsColumns(const Sheet &before, const Sheet &sheet) const {
    QSet<Sheet::Key> keys;
    for (const int column : dataColumns(before)) keys.insert(before.columnKey(column));
    if (mode == Mode::Rows || mode == Mode::All || keys.isEmpty()) return fitted(sheet);
    QList<int> moved;
    for (int column = colorColumn; column < sheet.columnCount(); ++column)
        if (column < firstDataColumn ? hasColumn(column) : keys.contains(sheet.columnKey(column)))
            moved.append(column);
    if (moved.isEmpty() || moved.last() < firstDataColumn) return std::nullopt;
    if (mode == Mode::Columns) return ofColumns(sheet, moved);

    const int firstData = *std::ranges::lower_bound(moved, firstDataColumn);
    if (moved.last() - firstData >= keys.size()) return std::nullopt; // torn apart
    return cells(top, moved.first(), bottom, moved.last()).fitted(sheet);
}

// The first and the last of these rows where they are now. None when they are gone, or others have come
// between. Those of a whole table may lie apart, and new ones belong to it.
static std::optional<std::pair<int, int>> findRows(const Sheet &before, int top, int bottom, bool isWhole,
                                                   const Sheet &sheet) {
    QHash<Sheet::Key, bool> areSought;
    areSought.reserve(before.rowCount());
    for (int row = typeRow; row < before.rowCount(); ++row)
        areSought[before.rowKey(row)] = row >= top && row <= bottom;
    const int lastUsed = isWhole ? sheet.used().row : 0;
    int first = 0, last = 0, other = 0;
    for (int row = isWhole ? top : typeRow; row < sheet.rowCount(); ++row) {
        const auto known = areSought.constFind(sheet.rowKey(row));
        const bool isNew = known == areSought.constEnd();
        if (isNew ? row <= lastUsed : *known) {
            if (first == 0) first = row;
            if (other > first && !isWhole) return std::nullopt;
            last = row;
        } else if (!isNew) {
            other = row;
        }
    }
    if (first == 0) return std::nullopt;
    return std::pair(first, last);
}

std::optional<Selection> Selection::found(const Sheet &before, const Sheet &sheet) const {
    if (mode == Mode::Columns || mode == Mode::All) return onItsColumns(before, sheet);
    const int lastUsed = before.used().row;
    const bool isWhole = lastUsed > 0 && top <= firstDataRow && bottom >= lastUsed;
    Selection moved = *this;
    if (!sheet.hasRowsOf(before)) {
        const auto rows = findRows(before, top, bottom, isWhole, sheet);
        if (!rows) return std::nullopt;
        std::tie(moved.top, moved.bottom) = *rows;
    }
    const auto block = moved.onItsColumns(before, sheet);
    // Whole columns may lie apart.
    return block || !isWhole ? block : ofColumns(before, dataColumns(before)).onItsColumns(before, sheet);
}

bool Selection::hasColumn(int column) const {
    if (mode == Mode::Columns) return std::binary_search(columns.begin(), columns.end(), column);
    return column >= left && column <= right;
}

bool Selection::contains(int row, int column) const {
    return row >= top && row <= bottom && hasColumn(column);
}

QList<int> Selection::dataColumns(const Sheet &sheet) const {
    QList<int> result;
    for (int column = std::max(left, firstDataColumn); column <= std::min(right, sheet.columnCount() - 1);
         ++column)
        if (hasColumn(column)) result.append(column);
    return result;
}

Selection::Bounds Selection::bounds(const Sheet &sheet) const {
    Bounds bounds;
    const int first = std::max(top, firstDataRow), last = std::min(bottom, sheet.rowCount() - 1);
    for (const int column : dataColumns(sheet)) {
        const auto &cells = sheet.column(column);
        int from = first, to = last;
        while (from <= to && cells[from - 1].isEmpty()) ++from;
        if (from > to) continue;
        while (cells[to - 1].isEmpty()) --to;
        if (bounds.columns.isEmpty()) bounds = {from, to, column, column, {}};
        bounds.top = std::min(bounds.top, from);
        bounds.bottom = std::max(bounds.bottom, to);
        bounds.right = column;
        bounds.columns.append(column);
    }
    return bounds;
}

static Sheet::Extent extentOfData(const Sheet &sheet) { // blanks in a cell can't be seen
    Sheet::Extent extent;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        int row = sheet.rowCount() - 1;
        while (row >= firstDataRow && sheet.cell(row, column).trimmed().isEmpty()) --row;
        if (row >= firstDataRow) extent = {std::max(extent.row, row), column};
    }
    return extent;
}

Selection Selection::withinData(const Sheet &sheet) const {
    Selection selection = *this;
    if (mode == Mode::Cells) return selection;
    const Sheet::Extent used = extentOfData(sheet);
    if (mode != Mode::Rows || top <= used.row)
        selection.bottom = std::min(bottom, std::max(used.row, nameRow));
    if (mode != Mode::Columns || left <= used.column)
        selection.right = std::min(right, std::max(used.column, rowNameColumn));
    return selection;
}
