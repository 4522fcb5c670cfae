#include "formats/delimited.h"

#include "formats/reading.h"
#include "formats/scanner.h"

#include <algorithm>

static QList<QStringView> splitCells(QStringView line, Delimiter delimiter) {
    if (delimiter != Delimiter::Whitespace) {
        QList<QStringView> cells = line.split(delimiter == Delimiter::Tab ? u'\t' : u',');
        if (cells.last().isEmpty()) cells.removeLast(); // a delimiter ends the last cell, too
        return cells;
    }
    const auto isBlank = [](QChar c) { return c == u' ' || c == u'\t'; };
    QList<QStringView> cells;
    for (auto start = line.begin(); start != line.end();) {
        start = std::find_if_not(start, line.end(), isBlank);
        const auto end = std::find_if(start, line.end(), isBlank);
        if (start != end) cells.append(QStringView(start, end));
        start = end;
    }
    return cells;
}

static QString withoutTrailingBlanks(QStringView cell) {
    while (cell.endsWith(u' ') || cell.endsWith(u'\t')) cell.chop(1);
    return cell.toString();
}

Sheet readDelimited(QStringView text, Delimiter delimiter, TableStart start) {
    const QList<QStringView> lines = splitLines(text);
    Sheet sheet = makeSheet(std::max<qint64>(lines.size() + start.row - firstDataRow, 1), 26);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, columnNumber(column));
    for (int i = 0; i < lines.size(); ++i) {
        const QList<QStringView> cells = splitCells(lines[i], delimiter);
        makeRoom(sheet, 0, start.column + cells.size() - firstDataColumn, columnNumber);
        for (int k = 0; k < cells.size(); ++k)
            sheet.setCell(start.row + i, start.column + k, withoutTrailingBlanks(cells[k]));
    }
    return sheet;
}
