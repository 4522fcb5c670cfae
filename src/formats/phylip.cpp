#include "formats/phylip.h"

#include "formats/reading.h"
#include "formats/scanner.h"

#include <algorithm>

namespace {

struct Taxon {
    QString name, sequence;
};

bool isBlank(QChar c) { return c.isSpace(); }

// The name takes ten characters or, as many programs write it, all up to the first blank. Blanks only group
// a sequence; where it is too short without them and has no further lines, they count.
Taxon readTaxon(QStringView line, qsizetype length, bool hasFurtherLines) {
    constexpr qsizetype nameLength = 10;
    const qsizetype blank = std::find_if(line.begin(), line.end(), isBlank) - line.begin();
    for (const qsizetype nameEnd : {nameLength, blank}) {
        QString sequence = line.mid(nameEnd).toString();
        sequence.removeIf(isBlank);
        if (sequence.size() == length) return {line.left(nameEnd).trimmed().toString(), sequence};
    }
    if (hasFurtherLines || line.size() < nameLength + length) throw Refused{};
    return {line.left(nameLength).trimmed().toString(), line.mid(nameLength, length).toString()};
}

} // namespace

Sheet readPhylip(QStringView text) {
    const QList<QStringView> lines = splitLines(text);
    Scanner header(lines.value(0), {.separators = " \t"});
    const int taxa = toInteger(header.next().text);
    const int characters = toInteger(header.next().text);
    if (taxa < 1 || characters < 1 || lines.size() <= taxa) throw Refused{};

    const bool hasFurtherLines = std::any_of(lines.begin() + taxa + 1, lines.end(),
                                             [](QStringView line) { return !line.trimmed().isEmpty(); });
    QList<Taxon> matrix;
    for (int i = 1; i <= taxa; ++i) matrix.append(readTaxon(lines[i], characters, hasFurtherLines));

    Sheet sheet = makeSheet(taxa, characters);
    for (int j = 1; j <= characters; ++j) sheet.setCell(nameRow, dataColumn(j), columnNumber(dataColumn(j)));
    for (int i = 1; i <= taxa; ++i) {
        sheet.setCell(dataRow(i), rowNameColumn, matrix[i - 1].name);
        for (int j = 1; j <= characters; ++j)
            sheet.setCell(dataRow(i), dataColumn(j), characterCell(matrix[i - 1].sequence[j - 1]));
    }
    return sheet;
}
