#include "formats/phylip.h"

#include "formats/reading.h"
#include "formats/scanner.h"

#include <algorithm>

namespace {

struct Taxon {
    QString name, sequence;
    bool isCut = false; // its line goes on
};

constexpr qsizetype nameLength = 10;

bool isBlank(QChar c) { return c.isSpace(); }

// Whether the name goes on behind its first blank, as in "Canis l   ACGTACGT". Blanks cut a sequence into
// equal parts: a shorter one before the place where names end belongs to the name.
bool isNameOfWords(QStringView line, qsizetype blank) {
    if (line.size() <= nameLength || !isBlank(line[nameLength - 1]) || isBlank(line[nameLength]))
        return false;
    const QStringView sequence = line.mid(nameLength);
    const qsizetype part = std::find_if(sequence.begin(), sequence.end(), isBlank) - sequence.begin();
    const qsizetype word = line.first(nameLength).mid(blank).trimmed().size();
    return word > 0 && word < part;
}

// The name takes ten characters or, as many programs write it, all up to the first blank. Blanks only group
// a sequence; where it is too short without them and has no further lines, they count.
Taxon readTaxon(QStringView line, qsizetype length, bool hasFurtherLines) {
    const qsizetype blank = std::find_if(line.begin(), line.end(), isBlank) - line.begin();
    for (const qsizetype nameEnd : {nameLength, blank}) {
        QString sequence = line.mid(nameEnd).toString();
        sequence.removeIf(isBlank);
        if (sequence.size() != length) continue;
        if (nameEnd != nameLength && isNameOfWords(line, blank)) throw Refused{};
        return {line.left(nameEnd).trimmed().toString(), sequence};
    }
    if (hasFurtherLines || line.size() < nameLength + length) throw Refused{};
    return {line.left(nameLength).trimmed().toString(), line.mid(nameLength, length).toString(),
            !line.mid(nameLength + length).trimmed().isEmpty()};
}

} // namespace

Sheet readPhylip(QStringView text, Notices &notices) {
    QList<QStringView> lines = splitLines(text);
    while (!lines.isEmpty() && lines.last().trimmed().isEmpty()) lines.removeLast();
    Scanner header(lines.value(0), {.separators = " \t"});
    const int stated = toInteger(header.next().text);
    const int characters = toInteger(header.next().text);
    const int taxa = static_cast<int>(std::min<qsizetype>(stated, lines.size() - 1));
    if (taxa < 1 || characters < 1) throw Refused{};

    const bool hasFurtherLines = lines.size() - 1 > taxa;
    QList<Taxon> matrix;
    for (int i = 1; i <= taxa; ++i) matrix.append(readTaxon(lines[i], characters, hasFurtherLines));
    if (lines.size() - 1 != stated || std::ranges::any_of(matrix, &Taxon::isCut))
        notices.append(notAsStated("taxa and characters"));

    Sheet sheet = makeSheet(taxa, characters);
    for (int j = 1; j <= characters; ++j) sheet.setCell(nameRow, dataColumn(j), columnNumber(dataColumn(j)));
    for (int i = 1; i <= taxa; ++i) {
        sheet.setCell(dataRow(i), rowNameColumn, matrix[i - 1].name);
        for (int j = 1; j <= characters; ++j)
            sheet.setCell(dataRow(i), dataColumn(j), characterCell(matrix[i - 1].sequence[j - 1]));
    }
    markUnknownNucleotides(sheet, u"Nn-");
    return sheet;
}
