#include "document/stratchart.h"

#include "document/handover.h"

#include <QHash>
#include <QSet>

#include <ranges>

namespace {

using ColumnKeys = QList<Sheet::Key>;

QHash<QString, ColumnKeys> columnsByName(const Sheet &sheet) {
    QHash<QString, ColumnKeys> columns;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        columns[sheet.columnName(column)].append(sheet.columnKey(column));
    return columns;
}

bool containsAll(const ColumnKeys &keys, const ColumnKeys &others) {
    return std::ranges::all_of(others, [&](Sheet::Key key) { return keys.contains(key); });
}

// The place of a column of the chart among these of the sheet, -1 when it is not among them. One that was
// removed may be back under its name.
int placeOf(int position, const StratChart &chart, const QList<int> &columns, const Sheet &sheet) {
    if (const int own = sheet.findColumn(chart.keys[position])) return static_cast<int>(columns.indexOf(own));
    for (int place = 0; place < columns.size(); ++place)
        if (sheet.columnName(columns[place]) == chart.columns->columnlist[position].name
            && !chart.keys.contains(sheet.columnKey(columns[place])))
            return place;
    return -1;
}

// `place` tells where a column is that a panel refers to.
template <class Place> void moveReferences(StratChart &chart, Place place) {
    if (!chart.columns) return; // as the file has them
    for (StratPanel &panel : chart.panels)
        for (int *position : {&panel.depth, &panel.data, &panel.data2})
            *position = *position >= 0 && *position < chart.keys.size() ? place(*position) : -1;
}

QList<int> storedColumns(const Sheet &sheet) {
    QList<int> columns = Selection::all(sheet).bounds(sheet).columns;
    columns.removeIf([&](int column) { return sheet.type(column) == "Group"; });
    return columns;
}

Tcolumns unread(const Sheet &sheet, const QList<int> &columns) {
    Tcolumns result;
    for (const int column : columns)
        result.columnlist.append({sheet.columnName(column), sheet.type(column), column, 0, 0, 0, {}, {}});
    return result;
}

// Whether a chart that is reopened goes on with this column. One that can't be read holds it up only where a
// panel needs it: at the ends of the panel's range, and between them when a few words stand among numbers, as
// these are mistakes to be mended.
bool staysInChart(int position, const StratChart &chart, const Sheet &sheet) {
    bool between = false;
    for (const StratPanel &panel : chart.panels) {
        if (position == panel.depth || position == panel.data || position == panel.data2) return true;
        between = between || (panel.data < position && position < panel.data2);
    }
    const int column = chart.columns->columnlist[position].colnum;
    if (sheet.type(column) == "String") return true;
    int numbers = 0, words = 0;
    for (const QString &cell : sheet.column(column) | std::views::drop(firstDataRow - 1)) {
        const std::optional<double> value = cellValue(cell);
        numbers += value && !num::isMissing(*value);
        words += !value;
    }
    return between ? words < numbers : words == 0 && numbers > 0;
}

} // namespace

StratChart withColumns(StratChart chart, Tcolumns columns, const Sheet &sheet) {
    QList<int> selected;
    QList<Sheet::Key> keys;
    for (const Tcolumn &column : columns.columnlist) {
        selected.append(column.colnum);
        keys.append(sheet.columnKey(column.colnum));
    }
    moveReferences(chart, [&](int position) {
        if (const int place = placeOf(position, chart, selected, sheet); place >= 0) return place;
        const Tcolumn &column = chart.columns->columnlist[position];
        keys.append(chart.keys[position]);
        columns.columnlist.append(
            {column.name, column.datatype, sheet.findColumn(keys.last()), 0, 0, 0, {}, {}});
        return static_cast<int>(keys.size()) - 1;
    });
    chart.columns = std::make_shared<const Tcolumns>(std::move(columns));
    chart.keys = keys;
    return chart;
}

StratChart followed(StratChart chart, const Sheet &before, const Sheet &sheet) {
    if (chart.keys.isEmpty()) return chart;
    const QHash<QString, ColumnKeys> former = columnsByName(before), current = columnsByName(sheet);
    QHash<Sheet::Key, Sheet::Key> successors; // of columns whose name has moved to others, in their order
    for (const auto &[name, had] : former.asKeyValueRange()) {
        const ColumnKeys have = current.value(name);
        if (!containsAll(had, have) && !containsAll(have, had))
            for (int i = 0; i < had.size(); ++i) successors[had[i]] = have.value(i);
    }
    // A column without one has gone when another is in its place.
    const QSet<Sheet::Key> taken(successors.cbegin(), successors.cend());
    for (Sheet::Key &key : chart.keys)
        if (successors.contains(key) || taken.contains(key)) key = successors.value(key);
    return chart;
}

StratChart storedChart(StratChart chart, const Sheet &sheet) {
    if (!chart.columns) return chart;
    const QList<int> all = storedColumns(sheet);
    const auto place = [&](int position) { return placeOf(position, chart, all, sheet); };
    const QList<Tcolumn> &columns = chart.columns->columnlist;
    QList<int> shown;
    for (int position = 0; position < columns.size(); ++position)
        if (const int stored = place(position); stored >= 0 && !shown.contains(stored)) shown.append(stored);
    const bool showsAll = shown.size() == all.size() && std::ranges::is_sorted(shown);
    // Where a panel misses some of its columns, those between them may be missing too.
    const auto isRead = [](const Tcolumn &column) { return column.nall > 0; };
    const bool lacksSome = !std::ranges::all_of(columns, isRead) && !std::ranges::none_of(columns, isRead);
    if (!showsAll && !lacksSome) chart.shown = shown;
    moveReferences(chart, place);
    chart.columns.reset();
    chart.keys = {};
    return chart;
}

StratChart reopenedChart(StratChart chart, const Sheet &sheet) {
    const QList<int> all = storedColumns(sheet);
    chart = withColumns(chart, unread(sheet, all), sheet);
    QList<int> shown;
    for (const int position : std::exchange(chart.shown, {}))
        if (position >= 0 && position < all.size()) shown.append(all[position]);
    if (!shown.isEmpty()) chart = withColumns(chart, unread(sheet, shown), sheet);

    QList<int> staying;
    for (int position = 0; position < chart.columns->columnlist.size(); ++position)
        if (staysInChart(position, chart, sheet)) staying.append(chart.columns->columnlist[position].colnum);
    return withColumns(chart, unread(sheet, staying), sheet);
}
