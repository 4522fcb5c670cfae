#include "formats/oldnative.h"

#include "formats/native.h"
#include "formats/reading.h"

// A cell such as ".5" or ".id" begins a table of another program.
bool isOldNative(QStringView text) {
    return text.startsWith(u'.') && (text.size() == 1 || text[1].isSpace());
}

// The cells of a line. One that begins with a double quote goes on to the next TAB.
static QStringList splitCells(QStringView line) {
    QStringList cells;
    qsizetype end = 0;
    for (qsizetype start = 0; start < line.size(); start = end + 1) {
        const bool quoted = line[start] == u'"';
        end = start;
        while (end < line.size() && line[end] != u'\t' && (quoted || line[end] != u' ')) ++end;
        if (end == start) continue;
        const QStringView cell = line.sliced(start, end - start);
        cells.append(cell == u"." ? QString("") : unquoted(cell.trimmed()));
    }
    return cells;
}

// Takes a prefix of "_", a number of at most `digits` digits and one more character off the cell.
static int takePrefix(QString &cell, int digits) {
    int length = 1;
    while (length <= digits && length < cell.size() && cell[length].isDigit()) ++length;
    if (!cell.startsWith(u'_') || length == 1) return -1;
    const int code = QStringView(cell).mid(1, length - 1).toInt();
    cell.remove(0, length + 1);
    return code;
}

Sheet readOldNative(QStringView text, Notices &notices) {
    static const QStringList types{"-", "Ordinal", "Nominal", "Binary", "String"};
    static const struct {
        const char *symbol, *color;
    } styles[] = {{"Dot", "Black"},
                  {"Plus", "Red"},
                  {"Square", "Blue"},
                  {"X", "Green"},
                  {"Triangle", "Aqua"},
                  {"O", "Purple"},
                  {"Diamond", "Lime"},
                  {"Dash", "Olive"},
                  {"Bar", "Maroon"},
                  {"Fill square", "Fuchsia"},
                  {"Star", "Navy"},
                  {"Oval", "Teal"},
                  {"Fill triang", "Yellow"},
                  {"Inv. triang", "Gray"},
                  {"Fill inv. tri", "SkyBlue"},
                  {"Fill diamond", "Silver"}};

    QList<QStringList> rows;
    qsizetype columns = 0;
    for (const QStringView line : splitLines(text)) {
        rows.append(splitCells(line));
        columns = std::max(columns, rows.last().size());
    }
    if (columns > 0 && rows.last().size() < columns && !text.endsWith(u'\n'))
        notices.append(endsWithinLine());
    Sheet sheet = makeSheet(std::max<qsizetype>(rows.size() - 1, 1), std::max<qsizetype>(columns - 1, 26));
    for (int i = 0; i < rows.size(); ++i) {
        for (int k = 0; k < rows[i].size(); ++k) {
            QString cell = rows[i][k];
            if (i == 0 && k == 0) continue; // the format's mark
            if (i == 0)
                if (const int type = takePrefix(cell, 1); type >= 0 && type < types.size())
                    sheet.setCell(typeRow, rowNameColumn + k, types[type]);
            if (i > 0 && k == 0)
                if (const int code = takePrefix(cell, 2);
                    code >= 0 && code < static_cast<int>(std::size(styles))) {
                    sheet.setCell(nameRow + i, symbolColumn, styles[code].symbol);
                    sheet.setCell(nameRow + i, colorColumn, styles[code].color);
                }
            sheet.setCell(nameRow + i, rowNameColumn + k, cell);
        }
    }
    return sheet;
}
