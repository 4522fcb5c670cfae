#include "formats/phylip.h"

#include "formats/reading.h"
#include "formats/scanner.h"

static constexpr int nameLength = 10;

// Blanks count as characters, unless they only group a sequence of the right length.
static QString sequence(QStringView line, int length) {
    const QString text = line.mid(nameLength).toString();
    const QString ungrouped = QString(text).remove(u' ');
    return ungrouped.size() == length ? ungrouped : text;
}

Sheet readPhylip(QStringView text) {
    const QList<QStringView> lines = splitLines(text);
    Scanner header(lines.value(0), {.separators = " \t"});
    const int taxa = toInteger(header.next().text);
    const int characters = toInteger(header.next().text);
    if (taxa < 1 || characters < 1 || lines.size() <= taxa) throw Refused{};

    QStringList sequences;
    for (int i = 1; i <= taxa; ++i) {
        sequences.append(sequence(lines[i], characters));
        if (sequences.last().size() < characters) throw Refused{};
    }

    Sheet sheet = makeSheet(taxa, characters);
    for (int j = 1; j <= characters; ++j) sheet.setCell(nameRow, dataColumn(j), columnNumber(dataColumn(j)));
    for (int i = 1; i <= taxa; ++i) {
        sheet.setCell(dataRow(i), rowNameColumn, lines[i].left(nameLength).trimmed().toString());
        for (int j = 1; j <= characters; ++j)
            sheet.setCell(dataRow(i), dataColumn(j), characterCell(sequences[i - 1][j - 1]));
    }
    return sheet;
}
