#include "document/stratchart.h"

#include "document/handover.h"

#include <ranges>

namespace {

// The column's place among these of the sheet: where its name is now, or where it has another one. -1 when it
// is not among them.
int placeOf(const Tcolumn &column, const Tcolumns &read, const QList<int> &columns, const Sheet &sheet) {
    const int own = static_cast<int>(columns.indexOf(column.colnum));
    if (own >= 0 && sheet.columnName(column.colnum) == column.name) return own;
    for (int place = 0; place < columns.size(); ++place)
        if (sheet.columnName(columns[place]) == column.name) return place;
    const auto hadThisName = [&](const Tcolumn &other) {
        return other.name == sheet.columnName(column.colnum);
    };
    return own >= 0 && std::ranges::none_of(read.columnlist, hadThisName) ? own : -1;
}

// `place` tells where a column is that a panel refers to.
template <class Place> void moveReferences(StratChart &chart, Place place) {
    if (!chart.columns) return; // as the file has them
    const QList<Tcolumn> &read = chart.columns->columnlist;
    for (StratPanel &panel : chart.panels)
        for (int *position : {&panel.depth, &panel.data, &panel.data2})
            *position = *position >= 0 && *position < read.size() ? place(read[*position]) : -1;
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
    for (const Tcolumn &column : columns.columnlist) selected.append(column.colnum);
    moveReferences(chart, [&](const Tcolumn &column) {
        if (const int place = placeOf(column, *chart.columns, selected, sheet); place >= 0) return place;
        columns.columnlist.append({column.name, column.datatype, column.colnum, 0, 0, 0, {}, {}});
        return static_cast<int>(columns.columnlist.size()) - 1;
    });
    chart.columns = std::make_shared<const Tcolumns>(std::move(columns));
    return chart;
}

StratChart followed(StratChart chart, const Sheet &before, const Sheet &sheet) {
    const auto place = [&](const Tcolumn &column) {
        if (column.colnum == 0) return 0;
        const Sheet::Key key = before.columnKey(column.colnum);
        const bool stays = column.colnum < sheet.columnCount() && sheet.columnKey(column.colnum) == key;
        return stays ? column.colnum : sheet.findColumn(key);
    };
    const auto stays = [&](const Tcolumn &column) { return place(column) == column.colnum; };
    if (!chart.columns || std::ranges::all_of(chart.columns->columnlist, stays)) return chart;
    Tcolumns columns = *chart.columns;
    for (Tcolumn &column : columns.columnlist) column.colnum = place(column);
    chart.columns = std::make_shared<const Tcolumns>(std::move(columns));
    return chart;
}

StratChart storedChart(StratChart chart, const Sheet &sheet) {
    if (!chart.columns) return chart;
    const QList<int> all = storedColumns(sheet);
    const auto place = [&](const Tcolumn &column) { return placeOf(column, *chart.columns, all, sheet); };
    const QList<Tcolumn> &columns = chart.columns->columnlist;
    QList<int> shown;
    for (const Tcolumn &column : columns)
        if (const int position = place(column); position >= 0 && !shown.contains(position))
            shown.append(position);
    const bool showsAll = shown.size() == all.size() && std::ranges::is_sorted(shown);
    // Where a panel misses some of its columns, those between them may be missing too.
    const auto isRead = [](const Tcolumn &column) { return column.nall > 0; };
    const bool lacksSome = !std::ranges::all_of(columns, isRead) && !std::ranges::none_of(columns, isRead);
    if (!showsAll && !lacksSome) chart.shown = shown;
    moveReferences(chart, place);
    chart.columns.reset();
    return chart;
}

StratChart reopenedChart(StratChart chart, const Sheet &sheet) {
    const QList<int> all = storedColumns(sheet);
    chart.columns = std::make_shared<const Tcolumns>(unread(sheet, all));
    QList<int> shown;
    for (const int position : std::exchange(chart.shown, {}))
        if (position >= 0 && position < all.size()) shown.append(all[position]);
    if (!shown.isEmpty()) chart = withColumns(chart, unread(sheet, shown), sheet);

    QList<int> staying;
    for (int position = 0; position < chart.columns->columnlist.size(); ++position)
        if (staysInChart(position, chart, sheet)) staying.append(chart.columns->columnlist[position].colnum);
    return withColumns(chart, unread(sheet, staying), sheet);
}
