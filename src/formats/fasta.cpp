#include "formats/fasta.h"

#include "formats/reading.h"
#include "formats/writing.h"

Sheet readFasta(QStringView text) {
    if (!text.startsWith(u'>')) throw Refused{};
    const auto gridNumber = [](int column) { return QString::number(column); };
    Sheet sheet;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, gridNumber(column));

    int taxon = 0, character = 0;
    for (const QStringView line : splitLines(text)) {
        if (line.startsWith(u'>')) {
            makeRoom(sheet, ++taxon, 0);
            sheet.setCell(dataRow(taxon), rowNameColumn, line.mid(1).trimmed().toString());
            character = 0;
            continue;
        }
        for (const QChar letter : line) {
            if (letter.isSpace()) continue;
            const QChar c = letter.toUpper();
            makeRoom(sheet, 0, ++character, gridNumber);
            sheet.setCell(dataRow(taxon), dataColumn(character),
                          characterCell(c == u'-' || c == u'N' ? u'?' : c));
        }
    }
    return sheet;
}

QByteArray writeFasta(const Sheet &sheet) {
    const Sheet::Extent extent = sheet.used();
    QStringList lines;
    for (int row = firstDataRow; row <= extent.row; ++row) {
        QString sequence;
        qsizetype length = 0; // up to the last cell that is not empty
        for (int column = firstDataColumn; column <= extent.column; ++column) {
            const QString &cell = sheet.cell(row, column);
            if (cell.size() > 1 || cell == u" " || cell == u">")
                throw Unwritable{"FASTA files hold one character in each cell, not \"" + cell + "\" in "
                                 + cellPlace(sheet, row, column)};
            sequence += cell.isEmpty() ? "?" : cell;
            if (!cell.isEmpty()) length = sequence.size();
        }
        lines << ">" + sheet.rowName(row) << sequence.left(length);
    }
    return joinLines(lines);
}
