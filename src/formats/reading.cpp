#include "formats/reading.h"

#include "document/colornames.h"
#include "document/numbertext.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <string_view>

// Most lines end in LF, and one character is found much faster than either of two.
template <class View> static QList<View> splitAtLineEnds(View text) {
    QList<View> lines;
    for (qsizetype start = 0; start < text.size();) {
        const qsizetype lineFeed = text.indexOf('\n', start);
        const bool ended = lineFeed >= 0;
        View line = text.sliced(start, (ended ? lineFeed : text.size()) - start);
        start += line.size() + 1;
        if (ended && line.endsWith('\r')) line.chop(1);
        for (qsizetype end; (end = line.indexOf('\r')) >= 0; line = line.sliced(end + 1))
            lines.append(line.first(end));
        if (ended || !line.isEmpty()) lines.append(line);
    }
    return lines;
}

QList<QStringView> splitLines(QStringView text) { return splitAtLineEnds(text); }
QList<QByteArrayView> splitLines(QByteArrayView text) { return splitAtLineEnds(text); }

int toInteger(QStringView text) {
    if (const auto value = readInteger(text)) return *value;
    throw Unreadable{"\"" + text.toString() + "\" is not a valid integer"};
}

double toNumber(QStringView text) {
    if (const auto value = readNumber(text)) return *value;
    throw Unreadable{"\"" + text.toString() + "\" is not a valid number"};
}

Notice notAsStated(const QString &counted) {
    return {Notice::Kind::Warning,
            "The matrix does not have the numbers of " + counted + " that the file states. Check the rows."};
}

Notice endsWithinLine() {
    return {Notice::Kind::Warning,
            "The file ends within a line: its last value may be cut off, and what followed is missing."};
}

static void checkSize(qint64 dataRows, qint64 dataColumns) {
    if (!Sheet::fits(firstDataRow + dataRows, firstDataColumn + dataColumns))
        throw Unreadable{Sheet::tooLarge};
}

Sheet makeSheet(qint64 dataRows, qint64 dataColumns) {
    checkSize(dataRows, dataColumns);
    return Sheet(static_cast<int>(dataRows), static_cast<int>(dataColumns));
}

Sheet makeSheet(qint64 dataRows) {
    const qint64 columns = Sheet::maximumCells / 2 / (firstDataRow + dataRows) - firstDataColumn;
    return makeSheet(dataRows, std::clamp<qint64>(columns, 1, 26));
}

void makeRoom(Sheet &sheet, qint64 dataRows, qint64 dataColumns, const Sheet::Naming &columnNames) {
    const qint64 rows = std::max<qint64>(sheet.rowCount(), firstDataRow + dataRows);
    const qint64 columns = std::max<qint64>(sheet.columnCount(), firstDataColumn + dataColumns);
    checkSize(rows - firstDataRow, columns - firstDataColumn);
    sheet.growRows(static_cast<int>(rows), defaultRowName);
    sheet.growColumns(static_cast<int>(columns), columnNames);
}

QString columnNumber(int column) { return QString::number(column - firstDataColumn + 1); }

QString characterCell(QChar c) {
    static const QStringList shared = [] {
        QStringList texts;
        for (char16_t code = 0; code < 128; ++code) texts.append(QChar(code));
        return texts;
    }();
    return c.unicode() < shared.size() ? shared[c.unicode()] : QString(c);
}

void markUnknownNucleotides(Sheet &sheet, QStringView unknown) {
    const Sheet::Extent used = sheet.used();
    std::array<qint64, 128> counts{}; // of each character, the last also of those beyond
    for (int column = firstDataColumn; column <= used.column; ++column)
        for (int row = firstDataRow; row <= used.row; ++row)
            for (const QChar c : sheet.cell(row, column)) ++counts[std::min<std::size_t>(c.unicode(), 127)];
    const auto count = [&](std::string_view characters) {
        return std::accumulate(characters.begin(), characters.end(), qint64(0),
                               [&](qint64 sum, char c) { return sum + counts[static_cast<std::size_t>(c)]; });
    };
    const qint64 nucleotides = count("ACGTUacgtu"), codes = count("RYSWKMBDHVNryswkmbdhvn");
    const qint64 all = std::accumulate(counts.begin(), counts.end(), qint64(0));
    if (nucleotides <= codes || nucleotides + codes + count("?-(){}") < all) return;

    for (int column = firstDataColumn; column <= used.column; ++column)
        for (int row = firstDataRow; row <= used.row; ++row)
            if (const QString &cell = sheet.cell(row, column);
                cell.size() == 1 && unknown.contains(cell.front()))
                sheet.setCell(row, column, characterCell(u'?'));
}

void fixgrid(Sheet &sheet) {
    const QString black = "Black";
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        const QString &color = sheet.cell(row, colorColumn);
        if (color != black && !colorFromName(color)) sheet.setCell(row, colorColumn, black);
        const QString symbol = validsymbol(sheet.cell(row, symbolColumn));
        if (symbol != sheet.cell(row, symbolColumn)) sheet.setCell(row, symbolColumn, symbol);
        if (sheet.rowName(row).isEmpty()) sheet.setCell(row, rowNameColumn, defaultRowName(row));
    }
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        if (!columnTypes().contains(sheet.type(column)))
            sheet.setCell(typeRow, column, columnTypes().first());
}
