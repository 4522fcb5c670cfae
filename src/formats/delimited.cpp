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

static qsizetype countCells(QStringView line, Delimiter delimiter) { // an empty one at the end, too
    if (delimiter == Delimiter::Whitespace) return splitCells(line, delimiter).size();
    return line.count(delimiter == Delimiter::Tab ? u'\t' : u',') + 1;
}

// R and others leave out the cells above the names of the rows, and where blanks separate the cells they
// can't be told. Then the line is shorter than all lines of data.
static bool beginsAboveData(QStringView heading, const QList<QStringView> &data, Delimiter delimiter,
                            int rowAttributes) {
    const qsizetype width = countCells(heading, delimiter) + rowAttributes;
    return !data.isEmpty() && std::all_of(data.begin(), data.end(), [&](QStringView line) {
        return countCells(line, delimiter) == width;
    });
}

Sheet readDelimited(QStringView text, Delimiter delimiter, TableStart start) {
    const QList<QStringView> lines = splitLines(text);
    Sheet sheet = makeSheet(std::max<qint64>(lines.size() + start.row - firstDataRow, 1), 26);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, columnNumber(column));

    QList<QStringView> data = lines.mid(firstDataRow - start.row);
    data.removeIf([](QStringView line) { return line.trimmed().isEmpty(); });
    for (int i = 0; i < lines.size(); ++i) {
        const bool isHeading = start.row + i < firstDataRow;
        const int column =
            isHeading && beginsAboveData(lines[i], data, delimiter, firstDataColumn - start.column)
                ? firstDataColumn
                : start.column;
        const QList<QStringView> cells = splitCells(lines[i], delimiter);
        makeRoom(sheet, 0, column + cells.size() - firstDataColumn, columnNumber);
        for (int k = 0; k < cells.size(); ++k)
            sheet.setCell(start.row + i, column + k, withoutTrailingBlanks(cells[k]));
    }
    return sheet;
}
