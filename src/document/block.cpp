#include "document/block.h"

#include <QRegularExpression>

#include <algorithm>

namespace {

QList<int> selectedColumns(const Selection &selection) {
    QList<int> columns;
    for (int column = selection.left; column <= selection.right; ++column)
        if (selection.hasColumn(column)) columns.append(column);
    return columns;
}

// Spreadsheets put a cell with line breaks in quotes and double those within it. Here it takes one line. A
// quote that stands alone, or before a blank and above another, is a ditto mark.
QString withoutBrokenCells(const QString &block) {
    static const QRegularExpression quoted(
        R"re((?<![^\t\n])"(?!\s*\n|\s[^"]*+(?<=\n)"(?!"))((?:[^\t"]++|"")*+)"(?![^\t\r\n]))re");
    QString result;
    qsizetype done = 0;
    for (auto matches = quoted.globalMatch(block); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        QString cell = match.captured(1);
        if (!cell.contains(u'\n')) continue;
        result += QStringView(block).mid(done, match.capturedStart() - done);
        result += cell.replace("\"\"", "\"").replace("\r\n", " ").replace(u'\n', u' ');
        done = match.capturedEnd();
    }
    return done == 0 ? block : result + block.mid(done);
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
    const QString text = withoutBrokenCells(block);
    const QList<QStringView> rows = lines(text);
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
