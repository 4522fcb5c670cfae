#include "document/tableextent.h"

#include "document/columnnames.h"

#include <QRegularExpression>

#include <algorithm>

// "7", "r7", "G" or "c7", as new, inserted and transposed rows are called, wherever they have moved since.
static bool isAutomatic(const QString &name) {
    static const QRegularExpression automatic("^([rc]?\\d*|[A-Z]{1,2})$");
    return automatic.match(name).hasMatch();
}

Sheet::Extent tableExtent(const Sheet &sheet) {
    const Sheet::Extent data = sheet.used();
    int row = sheet.rowCount() - 1, column = sheet.columnCount() - 1;
    while (row > std::max(data.row, nameRow) && isAutomatic(sheet.rowName(row))) --row;
    while (column > std::max(data.column, rowNameColumn) && hasDefaultName(sheet, column)) --column;
    return {row, column};
}
