#include "windows/readcolumns.h"

#include "windows/workspace.h"

#include <algorithm>

ReadColumns ReadColumns::selected() {
    const Document &document = workspace().document;
    ReadColumns read;
    read.sheet = document.sheet();
    read.selection = document.selection();
    read.bounds = read.selection.bounds(read.sheet);
    return read;
}

ReadColumns ReadColumns::used(int groupColumns, const QStringList &named) {
    ReadColumns read = selected();
    read.groupColumns = groupColumns;
    const QStringList names = named + read.groups();
    read.selection.columns = read.selection.dataColumns(read.sheet);
    read.selection.columns.removeIf([&](int column) {
        return !read.sheet.isNumeric(column) && !names.contains(read.sheet.columnName(column));
    });
    read.selection.mode = Selection::Mode::Columns;
    read.bounds = read.selection.bounds(read.sheet);
    return read;
}

namespace {

// Where the column or row is now; its former place where another document has been opened, maybe the same
// file again.
int columnIn(const Sheet &now, const Sheet &before, int column) {
    if (column < now.columnCount() && now.columnKey(column) == before.columnKey(column)) return column;
    const int found = now.findColumn(before.columnKey(column));
    return found > 0 ? found : column;
}

int rowIn(const Sheet &now, const Sheet &before, int row) {
    const int found = now.findRow(before.rowKey(row));
    return found > 0 ? found : row;
}

} // namespace

bool ReadColumns::areUnchanged() const {
    if (bounds.columns.isEmpty()) return true;
    const Sheet &now = workspace().document.sheet();
    QList<int> columns, places;
    for (const int column : selection.dataColumns(sheet)) {
        if (column < bounds.left || column > bounds.right) continue;
        columns.append(column);
        places.append(columnIn(now, sheet, column));
        if (places.last() >= now.columnCount()) return false;
    }

    Selection present = Selection::ofColumns(now, places);
    if (selection.top > typeRow || selection.bottom < sheet.rowCount() - 1) {
        present.top = rowIn(now, sheet, selection.top);
        present.bottom = rowIn(now, sheet, selection.bottom);
    }
    const Selection::Bounds found = present.bounds(now);
    if (found.columns.isEmpty() || found.bottom - found.top != bounds.bottom - bounds.top) return false;
    for (qsizetype i = 0; i < columns.size(); ++i) {
        const QList<QString> &cells = now.column(places[i]), &read = sheet.column(columns[i]);
        if (cells.constData() == read.constData() && found.top == bounds.top) continue;
        if (cells[typeRow - 1] != read[typeRow - 1] || cells[nameRow - 1] != read[nameRow - 1]
            || !std::equal(read.begin() + bounds.top - 1, read.begin() + bounds.bottom,
                           cells.begin() + found.top - 1))
            return false;
    }
    return true;
}

bool ReadColumns::areInPlace() const {
    const Sheet &now = workspace().document.sheet();
    const auto isEmpty = [](const QString &cell) { return cell.isEmpty(); }; // in rows to go on typing in
    return std::ranges::all_of(selection.dataColumns(sheet), [&](int column) {
        if (column >= now.columnCount()) return false;
        const QList<QString> &cells = now.column(column), &read = sheet.column(column);
        const auto [here, there] = std::ranges::mismatch(cells, read);
        return std::all_of(here, cells.end(), isEmpty) && std::all_of(there, read.end(), isEmpty);
    });
}

QStringList ReadColumns::numbers() const {
    QStringList names;
    for (const int column : bounds.columns)
        if (sheet.isNumeric(column)) names.append(sheet.columnName(column));
    return names;
}

QStringList ReadColumns::groups() const {
    QStringList names;
    for (const int column : bounds.columns)
        if (names.size() < groupColumns && sheet.type(column) == "Group")
            names.append(sheet.columnName(column));
    return names;
}

QString ReadColumns::rows() const {
    if (bounds.columns.isEmpty()) return {};
    const Selection::Bounds all = Selection::ofColumns(sheet, bounds.columns).bounds(sheet);
    if (bounds.top == all.top && bounds.bottom == all.bottom) return {};
    const QString first = sheet.rowName(bounds.top).simplified(),
                  last = sheet.rowName(bounds.bottom).simplified();
    if (bounds.top == bounds.bottom) return "only row " + first;
    return QString("only %1 rows, %2 to %3").arg(bounds.bottom - bounds.top + 1).arg(first, last);
}

QList<QStringList> ReadColumns::neighbours(const QStringList &names) const {
    struct Place {
        QString name;
        int number; // among the columns of numbers, or the others
    };
    QList<Place> places;
    int numbers = 0, others = 0;
    for (int column = std::max(selection.left, firstDataColumn);
         column <= std::min(selection.right, sheet.columnCount() - 1); ++column) {
        int &number = sheet.isNumeric(column) ? numbers : others;
        if (selection.hasColumn(column)) places.append({sheet.columnName(column), number});
        ++number;
    }

    QList<QStringList> runs;
    auto last = places.cend();
    for (const QString &name : names) {
        const auto from = last == places.cend() ? places.cbegin() : last + 1;
        const auto found = std::find_if(from, places.cend(), [&](const Place &p) { return p.name == name; });
        const bool isApart =
            found != places.cend() && last != places.cend() && found->number > last->number + 1;
        if (runs.isEmpty() || isApart) runs.append(QStringList());
        runs.last().append(name);
        if (found != places.cend()) last = found;
    }
    return runs;
}
