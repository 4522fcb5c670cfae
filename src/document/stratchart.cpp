#include "document/stratchart.h"

#include "document/handover.h"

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
    if (!chart.columns || chart.columns->columnlist.isEmpty()) return; // as the file has them
    const QList<Tcolumn> &read = chart.columns->columnlist;
    for (StratPanel &panel : chart.panels)
        for (int *position : {&panel.depth, &panel.data, &panel.data2})
            *position = *position >= 0 && *position < read.size() ? place(read[*position]) : -1;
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
    QList<int> all = Selection::all(sheet).bounds(sheet).columns;
    all.removeIf([&](int column) { return sheet.type(column) == "Group"; });
    moveReferences(chart, [&](const Tcolumn &column) { return placeOf(column, *chart.columns, all, sheet); });
    chart.columns.reset();
    return chart;
}
