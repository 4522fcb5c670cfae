#include "formats/delimited.h"

#include "formats/native.h"
#include "formats/reading.h"
#include "formats/scanner.h"

#include <algorithm>

// Where the cell ends that begins at `start`. A comma doesn't end one that begins and ends with a double
// quote.
static qsizetype endOfCell(QStringView line, qsizetype start, QChar separator) {
    if (separator == u',' && line.sliced(start).startsWith(u'"')) {
        qsizetype quote = line.indexOf(u'"', start + 1);
        while (quote >= 0 && line.sliced(quote).startsWith(u"\"\""))
            quote = line.indexOf(u'"', quote + 2); // a doubled one is text
        if (quote >= 0 && (quote + 1 == line.size() || line[quote + 1] == separator)) return quote + 1;
    }
    const qsizetype end = line.indexOf(separator, start);
    return end < 0 ? line.size() : end;
}

// An empty one at the end, too.
static QList<QStringView> allCells(QStringView line, Delimiter delimiter) {
    if (delimiter != Delimiter::Whitespace) {
        QList<QStringView> cells;
        for (qsizetype start = 0; start <= line.size(); start += cells.last().size() + 1)
            cells.append(line.sliced(start, endOfCell(line, start, delimiter == Delimiter::Tab ? u'\t' : u',')
                                                - start));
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

static QString cellText(QStringView cell, Delimiter delimiter) {
    while (cell.endsWith(u' ') || cell.endsWith(u'\t')) cell.chop(1);
    return delimiter == Delimiter::Comma ? unquoted(cell) : cell.toString();
}

static qsizetype emptyAtEnd(const QList<QStringView> &cells) {
    const auto isEmpty = [](QStringView cell) { return cell.trimmed().isEmpty(); };
    return std::find_if_not(cells.rbegin(), cells.rend(), isEmpty) - cells.rbegin();
}

// R and others leave out the cells above the names of the rows, and where blanks separate the cells they
// can't be told. Then the line is shorter than all lines of data, apart from separators that all of those end
// in.
static bool beginsAboveData(QStringView heading, const QList<QStringView> &data, Delimiter delimiter,
                            int rowAttributes) {
    const QList<QStringView> headings = allCells(heading, delimiter);
    const qsizetype width = allCells(data.value(0), delimiter).size();
    if (data.isEmpty() || width < headings.size() + rowAttributes) return false;
    qsizetype spare = width;
    for (const QStringView line : data) {
        const QList<QStringView> cells = allCells(line, delimiter);
        if (cells.size() != width) return false;
        spare = std::min(spare, emptyAtEnd(cells));
    }
    return headings.size() - std::min(spare, emptyAtEnd(headings)) + rowAttributes == width - spare;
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
        QList<QStringView> cells = allCells(lines[i], delimiter);
        if (!cells.isEmpty() && cells.last().isEmpty())
            cells.removeLast(); // a delimiter ends the last cell, too
        makeRoom(sheet, 0, column + cells.size() - firstDataColumn, columnNumber);
        for (int k = 0; k < cells.size(); ++k)
            sheet.setCell(start.row + i, column + k, cellText(cells[k], delimiter));
    }
    return sheet;
}
