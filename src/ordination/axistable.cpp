/*
 * Shows columns of numbers as an HTML table in a label whose text can be selected, one row for
 * each axis.
 */
#include "ordination/axistable.h"

#include "windows/resultnumber.h"

namespace ordination {

AxisTable::AxisTable() {
    setTextFormat(Qt::RichText);
    setTextInteractionFlags(Qt::TextSelectableByMouse);
}

void AxisTable::setColumns(const QList<Column> &columns) {
    const auto cell = [](const QString &text) {
        return "<td style=\"padding-right: 12px\">" + text + "</td>";
    };
    QString html = "<table><tr>" + cell("<b>Axis</b>");
    for (const Column &column : columns) html += cell("<b>" + column.heading + "</b>");
    // The first column sets the number of rows, so there must be one, and the others need at least
    // as many values up to four.
    for (int k = 1; k <= std::min(columns.first().values.size(), 4); ++k) {
        // Each pass closes the row before it; the last one is closed after the loop.
        html += "</tr><tr>" + cell(QString::number(k));
        for (const Column &column : columns) html += cell(resultNumber(column.values[k], column.digits));
    }
    setText(html + "</tr></table>");
}

} // namespace ordination
