#include "document/block.h"

#include <algorithm>

namespace {

QList<int> selectedColumns(const Selection &selection) {
    QList<int> columns;
    for (int column = selection.left; column <= selection.right; ++column)
        if (selection.hasColumn(column)) columns.append(column);
    return columns;
}

QList<QStringView> lines(const QString &block) {
    QList<QStringView> result = QStringView(block).split(u'\n');
    for (QStringView &line : result)
        if (line.endsWith(u'\r')) line.chop(1);
    if (result.size() > 1 && result.last().isEmpty()) result.removeLast(); // the last row's own line break
    return result;
}

void fillIfEmpty(Sheet &sheet, int row, int column, const QString &text) {
    if (sheet.cell(row, column).isEmpty()) sheet.setCell(row, column, text);
}

} // namespace

QString blockText(const Sheet &sheet, const Selection &selection) {
    const QList<int> columns = selectedColumns(selection);
    QString text;
    for (int row = selection.top; row <= selection.bottom; ++row) {
        for (const int column : columns) {
            if (column != columns.first()) text += u'\t';
            text += sheet.cell(row, column);
        }
        if (selection.top != selection.bottom) text += u'\n';
    }
    return text;
}

Sheet emptied(Sheet sheet, const Selection &selection) {
    for (const int column : selectedColumns(selection))
        for (int row = selection.top; row <= selection.bottom; ++row)
            if (!sheet.cell(row, column).isEmpty()) sheet.setCell(row, column, {});
    return sheet;
}

std::optional<Sheet> pasted(Sheet sheet, const QString &block, int row, int column) {
    const QList<QStringView> rows = lines(block);
    qsizetype width = 0;
    for (const QStringView line : rows) width = std::max(width, line.count(u'\t') + 1);
    const qint64 rowCount = std::max<qint64>(sheet.rowCount(), row + rows.size());
    const qint64 columnCount = std::max<qint64>(sheet.columnCount(), column + width);
    if (!Sheet::fits(rowCount, columnCount)) return std::nullopt;
    sheet.growRows(static_cast<int>(rowCount), defaultRowName);
    sheet.growColumns(static_cast<int>(columnCount), [](int added) { return QString::number(added); });

    for (int i = 0; i < rows.size(); ++i) {
        int at = column;
        for (const QStringView cell : rows[i].tokenize(u'\t')) sheet.setCell(row + i, at++, cell.toString());
    }
    for (int i = std::max(row, firstDataRow); i < row + rows.size(); ++i) {
        fillIfEmpty(sheet, i, colorColumn, "Black");
        fillIfEmpty(sheet, i, symbolColumn, rowSymbols().first());
        fillIfEmpty(sheet, i, rowNameColumn, defaultRowName(i));
    }
    for (int j = std::max(column, firstDataColumn); j < column + width; ++j) {
        fillIfEmpty(sheet, typeRow, j, columnTypes().first());
        fillIfEmpty(sheet, nameRow, j, QString::number(j));
    }
    return sheet;
}
