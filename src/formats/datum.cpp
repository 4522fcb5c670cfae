/*
 * Turns the ranges of taxa in sections into a table of presences, with a row for each level of a
 * section and a column for each taxon. DatumReader collects the sections and numbers the taxa by
 * first appearance; readDatum then sizes the sheet, fills it with 0 and marks the levels within
 * each range with 1. The reader has to finish first, because the sheet's size depends on all
 * sections and taxa. A separate function reads a dictionary of codes and names with the same token
 * rules.
 */
#include "formats/datum.h"

#include "document/numbertext.h"
#include "formats/reading.h"
#include "formats/scanner.h"

#include <QHash>

#include <algorithm>

static constexpr TokenRules rules{.separators = "\t\n\r ,-:;", .quote = '"', .comments = "{}"};
static constexpr int maximumNames = 3000;

// A table may be headed "Datum" and "Section", too. But there no words with a level each follow.
bool isDatum(QStringView text) {
    Scanner scanner(text, rules);
    if (!scanner.next().is("DATUM")) return false;
    Token token = scanner.next();
    while (token && !token.is("SECTION")) token = scanner.next();
    scanner.next(); // the section's name
    // Each call takes up to two tokens: one that is no integer, then one that is. Two such pairs
    // must follow the section's name.
    const auto level = [&] { return !readInteger(scanner.next().text) && readInteger(scanner.next().text); };
    return level() && level();
}

namespace {

struct Range {
    int taxon;
    qint64 first, last; // levels
};

struct Section {
    QString name;
    // With these starting values a section whose levels could not be read has 0 levels and takes
    // no rows. Levels 3 to 7 make 5, as both ends count.
    qint64 first = 0, last = -1; // levels
    QList<Range> ranges;

    qint64 levels() const { return std::max<qint64>(0, last - first + 1); }
};

class DatumReader {
public:
    DatumReader(QStringView text, Notices &notices) : scanner(text, rules), notices(notices) {}

    void read() {
        Token token = scanner.next();
        while (token) {
            if (token.is("SECTION")) {
                // The token that ended the section may be the next SECTION, so it is examined
                // again before another one is read.
                token = readSection();
                continue;
            }
            // Skips the title itself, so that a title reading SECTION doesn't start one.
            if (token.is("TITLE")) scanner.next();
            token = scanner.next();
        }
    }

    QList<Section> sections;
    QStringList taxa;

private:
    // Returns the token that ends the section.
    Token readSection() {
        sections.append(Section());
        Section &section = sections.last();
        section.name = scanner.next().text;
        scanner.next(); // a word before each level
        const auto first = level();
        scanner.next();
        const auto last = level();
        // An empty token makes read stop too. The section stays in the list, but without levels.
        if (!first || !last) return {};
        section.first = *first;
        section.last = *last;

        Token taxon = scanner.next();
        for (; taxon && !taxon.is("SECTION"); taxon = scanner.next()) {
            // The taxon gets its number before its levels are read, so one cut off by the end of
            // the file still has a column, filled with 0.
            const int number = taxonNumber(taxon.text);
            const auto appears = level(), disappears = level();
            if (!appears || !disappears) return {};
            section.ranges.append({number, *appears, *disappears});
            // A reversed range is kept but marks nothing, since the loop in readDatum starts above
            // its end.
            if (*disappears < *appears)
                notices.append({Notice::Kind::Warning,
                                "Reversed FAD-LAD: taxon " + taxon.text + " in section " + section.name});
        }
        return taxon;
    }

    std::optional<int> level() { // none at the end of the file
        const Token token = scanner.next();
        return token ? std::optional(toInteger(token.text)) : std::nullopt;
    }

    int taxonNumber(const QString &name) {
        // A new name is inserted with 0, which no known taxon has, as numbers start at 1.
        int &number = numbers[name];
        if (number == 0) {
            taxa.append(name);
            number = static_cast<int>(taxa.size());
        }
        return number;
    }

    Scanner scanner;
    Notices &notices;
    QHash<QString, int> numbers;
};

} // namespace

Sheet readDatum(QStringView text, Notices &notices) {
    DatumReader reader(text, notices);
    reader.read();
    qint64 levels = 0;
    for (const Section &section : reader.sections) levels += section.levels();
    Sheet sheet;
    makeRoom(sheet, levels, reader.taxa.size() + 1);
    sheet.setCell(typeRow, firstDataColumn, "Group");
    sheet.setCell(nameRow, firstDataColumn, "Section");
    for (int k = 1; k <= reader.taxa.size(); ++k) {
        sheet.setCell(nameRow, dataColumn(k + 1), reader.taxa[k - 1]);
        for (int i = 1; i <= levels; ++i) sheet.setCell(dataRow(i), dataColumn(k + 1), "0");
    }

    int top = firstDataRow; // of the section: its last level
    // The last level comes first: section A with levels 1 to 3 gives the rows A-3, A-2 and A-1. A
    // range from 2 to 5 is cut to 2 to 3 and marks the first two rows, so it cannot run into the
    // rows of another section.
    for (const Section &section : reader.sections) {
        for (int i = 0; i < section.levels(); ++i) {
            sheet.setCell(top + i, rowNameColumn, section.name + '-' + QString::number(section.last - i));
            sheet.setCell(top + i, firstDataColumn, section.name);
        }
        for (const Range &range : section.ranges)
            for (qint64 level = std::max(range.first, section.first);
                 level <= std::min(range.last, section.last); ++level)
                sheet.setCell(top + static_cast<int>(section.last - level), dataColumn(range.taxon + 1), "1");
        top += static_cast<int>(section.levels());
    }
    return sheet;
}

QList<TaxonName> readDatumDictionary(QStringView text) {
    Scanner scanner(text, rules);
    QList<TaxonName> names;
    for (Token code = scanner.next(); code && names.size() < maximumNames; code = scanner.next()) {
        QString name = scanner.restOfLine().mid(1).toString(); // behind the separator
        // Drops tabs and other control characters, which would otherwise end up in the name.
        name.removeIf([](QChar c) { return c < u' '; });
        names.append({code.text, name});
    }
    return names;
}
