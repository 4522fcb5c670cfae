#include "formats/fasta.h"

#include "formats/reading.h"
#include "formats/writing.h"

#include <algorithm>

bool isFasta(QStringView text) { return text.startsWith(u'>'); }

namespace {

struct Sequence {
    QString name;
    QStringList cells = {};
};

} // namespace

// By the letters that no nucleotide code uses.
static bool holdsAminoAcids(QStringView line) {
    return !line.startsWith(u'>')
        && std::ranges::any_of(line, [](QChar c) { return QStringView(u"EFILPQefilpq").contains(c); });
}

static QList<Sequence> readSequences(QStringView text) {
    const QList<QStringView> lines = splitLines(text);
    const bool proteins = std::ranges::any_of(lines, holdsAminoAcids); // whose N is asparagine, not "any"
    QList<Sequence> sequences;
    for (const QStringView line : lines) {
        if (line.startsWith(u'>')) {
            sequences.append({line.mid(1).trimmed().toString()});
            continue;
        }
        for (const QChar letter : line) {
            if (letter.isSpace()) continue;
            const QChar c = letter.toUpper();
            sequences.last().cells.append(characterCell(c == u'-' || (c == u'N' && !proteins) ? u'?' : c));
        }
    }
    return sequences;
}

Sheet readFasta(QStringView text) {
    if (!isFasta(text)) throw Refused{};
    const QList<Sequence> sequences = readSequences(text);
    qsizetype longest = 0;
    for (const Sequence &sequence : sequences) longest = std::max(longest, sequence.cells.size());

    Sheet sheet;
    makeRoom(sheet, sequences.size(), longest);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, QString::number(column));
    for (int i = 1; i <= sequences.size(); ++i) {
        const Sequence &sequence = sequences[i - 1];
        sheet.setCell(dataRow(i), rowNameColumn, sequence.name);
        for (int j = 1; j <= sequence.cells.size(); ++j)
            sheet.setCell(dataRow(i), dataColumn(j), sequence.cells[j - 1]);
    }
    return sheet;
}

QByteArray writeFasta(const Sheet &sheet) {
    const Sheet::Extent extent = dataExtent(sheet);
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
