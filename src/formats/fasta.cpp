#include "formats/fasta.h"

#include "document/numbertext.h"
#include "document/refusals.h"
#include "formats/reading.h"
#include "formats/writing.h"

#include <algorithm>

// A table may begin with a name such as ">2 mm".
static bool isRowOfTable(QStringView line) {
    const auto isNumber = [](QStringView cell) { return readNumber(cell).has_value(); };
    return line.contains(u'\t') || line.contains(u',')
        || std::ranges::count_if(line.split(u' '), isNumber) > 1;
}

bool isFasta(QStringView text) { return text.startsWith(u'>') && !isRowOfTable(splitLines(text).value(1)); }

namespace {

struct Sequence {
    QString name;
    QList<QStringView> lines = {};
    qsizetype length = 0; // without blanks
};

} // namespace

// Amino acids are told by the letters that no nucleotide code uses.
static bool holdsAminoAcids(QStringView line) {
    return !line.startsWith(u'>')
        && std::ranges::any_of(line, [](QChar c) { return QStringView(u"EFILPQefilpq").contains(c); });
}

static QList<Sequence> findSequences(const QList<QStringView> &lines) {
    QList<Sequence> sequences;
    for (const QStringView line : lines) {
        if (line.startsWith(u'>')) {
            sequences.append({line.mid(1).trimmed().toString()});
            continue;
        }
        sequences.last().lines.append(line);
        sequences.last().length += std::ranges::count_if(line, [](QChar c) { return !c.isSpace(); });
    }
    return sequences;
}

Sheet readFasta(QStringView text) {
    if (!isFasta(text)) throw Refused{};
    const QList<QStringView> lines = splitLines(text);
    const bool proteins = std::ranges::any_of(lines, holdsAminoAcids); // whose N is asparagine, not "any"
    const QList<Sequence> sequences = findSequences(lines);
    const qsizetype longest = std::ranges::max(sequences, {}, &Sequence::length).length;

    Sheet sheet;
    makeRoom(sheet, sequences.size(), longest);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, columnNumber(column));
    for (int i = 1; i <= sequences.size(); ++i) {
        sheet.setCell(dataRow(i), rowNameColumn, sequences[i - 1].name);
        int j = 0;
        for (const QStringView line : sequences[i - 1].lines) {
            for (const QChar letter : line) {
                if (letter.isSpace()) continue;
                const QChar c = letter.toUpper();
                const bool isUnknown = c == u'-' || (c == u'N' && !proteins);
                sheet.setCell(dataRow(i), dataColumn(++j), characterCell(isUnknown ? u'?' : c));
            }
        }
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
