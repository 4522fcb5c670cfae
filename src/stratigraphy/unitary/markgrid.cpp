#include "stratigraphy/unitary/markgrid.h"

#include "windows/appearance.h"

#include <QHeaderView>
#include <QPainter>

namespace stratigraphy::unitary {

MarkGrid::MarkGrid() {
    turnHeadings(presenceWidth);
    setPainter(std::bind_front(&MarkGrid::paintCell, this));
}

void MarkGrid::setMarks(MarkTable next, bool swapped) {
    setSize(0, 0);
    table = std::move(next);
    transposed = swapped;
    const int leading = static_cast<int>(table.leading.size());
    const int rows = table.marks.cells.rows() + 1, columns = leading + table.marks.cells.columns() + 1;
    if (transposed) {
        const int widest = std::ranges::max(table.leading, {}, &MarkTable::Column::width).width;
        horizontalHeader()->setDefaultSectionSize(scaled(widest, font()));
        return setTable(columns, rows, [this](int row, int column) { return textAt(column, row); });
    }
    horizontalHeader()->setDefaultSectionSize(presenceWidth);
    setTable(rows, columns, [this](int row, int column) { return textAt(row, column); });
    for (int k = 0; k < leading; ++k) setColumnWidth(k, scaled(table.leading[k].width, font()));
}

QString MarkGrid::textAt(int row, int column) const {
    const int marked = column - static_cast<int>(table.leading.size());
    if (column == 0) return row == 0 ? table.corner : table.marks.rownames[row - 1];
    if (marked < 1)
        return row == 0 ? table.leading[column - 1].name : table.leading[column - 1].texts[row - 1];
    if (row == 0) return table.marks.colnames[marked - 1];
    const Presence mark = table.marks.cells[row][marked];
    if (mark == Presence::White) return "0";
    if (mark == Presence::Grey) return table.graded ? "1" : "0";
    return table.graded ? "2" : "1";
}

void MarkGrid::paintCell(QPainter &painter, const QRect &rect, int row, int column) const {
    if (transposed) std::swap(row, column);
    const int marked = column - static_cast<int>(table.leading.size());
    if (marked >= 1) return paintPresence(painter, rect, table.marks.cells[row][marked]);
    const QRect inner = rect.adjusted(3, 0, -1, 0);
    painter.setPen(palette().color(QPalette::Text));
    painter.drawText(inner, Qt::AlignVCenter,
                     fontMetrics().elidedText(textAt(row, column), Qt::ElideMiddle, inner.width()));
}

} // namespace stratigraphy::unitary
