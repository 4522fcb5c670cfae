#include "document/stratchart.h"

#include "document/handover.h"

namespace {

// The column's place among `all`: where it was read, where it has moved, or where it now has another name.
int placeOf(const Tcolumn &column, const Tcolumns &read, const QList<int> &all, const Sheet &sheet) {
    const int unmoved = static_cast<int>(all.indexOf(column.colnum));
    if (unmoved >= 0 && sheet.columnName(column.colnum) == column.name) return unmoved;
    for (int place = 0; place < all.size(); ++place)
        if (sheet.columnName(all[place]) == column.name) return place;
    const auto tookItsPlace = [&](const Tcolumn &other) {
        return other.name == sheet.columnName(column.colnum);
    };
    return unmoved >= 0 && std::ranges::none_of(read.columnlist, tookItsPlace) ? unmoved : -1;
}

} // namespace

StratChart storedChart(StratChart chart, const Sheet &sheet) {
    const std::shared_ptr<const Tcolumns> read = std::move(chart.columns);
    if (!read || chart.panels.isEmpty()) return chart;
    QList<int> all = Selection::all(sheet).bounds(sheet).columns;
    all.removeIf([&](int column) { return sheet.type(column) == "Group"; });
    for (StratPanel &panel : chart.panels)
        for (int *position : {&panel.depth, &panel.data, &panel.data2}) {
            if (*position < 0 || *position >= read->columnlist.size()) continue;
            const int place = placeOf(read->columnlist[*position], *read, all, sheet);
            if (place >= 0) *position = place;
        }
    return chart;
}
