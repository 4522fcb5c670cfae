/*
 * Reads a project text into a sheet with one row for each individual or haplotype entry.
 * ArlequinReader first reduces the text to trimmed lines without blanks and comment lines, then
 * reads the profile, whose settings decide how the sample blocks after [Data] are split into
 * alleles. nextLine moves through the lines and leaves its result in line, key and value, which
 * the other methods read, so a value must be used before the next call. Sizes that don't match and
 * uneven haplotypes don't stop the reading; they set flags that readArlequin turns into notices.
 */
#include "formats/arlequin.h"

#include "document/numbertext.h"
#include "formats/reading.h"

#include <algorithm>

bool isArlequin(QStringView text) { return text.startsWith(u"[Profile]"); }

namespace {

struct Individual {
    // The sample counts from 0. The values are the alleles, those of a second haplotype behind
    // those of the first; for frequency data they are a single cell with the rest of the line.
    QString name;
    int sample;
    QStringList values;
};

bool isBlank(QChar c) { return c == u' ' || c == u'\t'; }

// The text up to the first character of which `ends` is true.
template <class Ends> QStringView head(QStringView text, Ends ends) {
    return text.left(std::find_if(text.begin(), text.end(), ends) - text.begin());
}

class ArlequinReader {
public:
    explicit ArlequinReader(QStringView text) {
        for (const QStringView line : splitLines(text))
            if (!line.trimmed().isEmpty() && !line.trimmed().startsWith(u'#')) lines.append(line.trimmed());
    }

    QList<Individual> read() {
        readProfile();
        while (nextLine()) {
            // The size must come before the data of its sample, because readSample stops after
            // that many entries.
            if (key == u"SampleSize") size = toInteger(value);
            if (key == u"SampleData") readSample();
        }
        return individuals;
    }

    // readSample raises sample after each block it completes, so at the end it is their number.
    // When the profile states no number, it is compared with itself and only the sizes count.
    bool isAsStated() const { return sizesHold && sample == samples.value_or(sample); }
    bool lacksAlleles() const { return uneven; }

private:
    // Splits the next line, without its comment, into a key and a value.
    bool nextLine() {
        if (position == lines.size()) return false;
        line = lines[position++];
        key = head(line, [](QChar c) { return isBlank(c) || c == u'='; });
        // The comment is looked for behind the key, so that a name with # in it stays whole.
        // "NbSamples=2 # two" gives the key "NbSamples" and the value "2".
        line = line.left(key.size() + head(line.mid(key.size()), [](QChar c) { return c == u'#'; }).size());
        value = line.mid(key.size()).trimmed();
        if (value.startsWith(u'=')) value = value.mid(1).trimmed();
        return true;
    }

    void readProfile() {
        while (nextLine() && key != u"[Data]") {
            if (key == u"NbSamples") samples = toInteger(value);
            if (key == u"GameticPhase" || key == u"RecessiveData") toInteger(value);
            if (key == u"GenotypicData") diploid = toInteger(value) == 1;
            if (key == u"DataType") frequencies = value == u"FREQUENCY";
            if (key == u"LocusSeparator") separator = value;
            // A longer value is taken to be in quotes, so its second character is the one that
            // counts.
            if (key == u"MissingData" && !value.isEmpty()) missing = value[value.size() > 1 ? 1 : 0];
        }
    }

    bool seesBracket() const { return position < lines.size() && lines[position].startsWith(u'}'); }
    // Looks ahead without moving on, so the bracket is left for nextLine.
    bool seesEndOfSample() const { return position == lines.size() || seesBracket(); }

    // Its size is the number of its entries or the sum of their counts, unless those are fractions.
    void readSample() {
        int entries = 0;
        double total = 0;
        bool fractions = false;
        for (; entries < size && !seesEndOfSample(); ++entries) {
            nextLine();
            Individual individual{key.toString(), sample, {value.toString()}};
            const QStringView count = head(value, isBlank); // of the haplotype
            const double share = readNumber(count).value_or(0);
            total += share;
            fractions |= share > 0 && share < 1;
            if (!frequencies) {
                // Nothing follows the count, so there are no alleles to read. Moving to the end of
                // the lines also ends the loop in read, and the individuals found so far are kept.
                if (count.size() == value.size()) {
                    position = lines.size();
                    sizesHold = false;
                    return;
                }
                individual.values = alleles(value.mid(count.size()).toString().toUpper());
                // A diploid individual has its second haplotype on a line of its own, without name
                // or count; that is why the whole line is split, not its value. With 2 loci it
                // fills 4 cells.
                if (diploid && seesEndOfSample())
                    sizesHold = false;
                else if (diploid && nextLine())
                    individual.values += alleles(line.toString());
            }
            individuals.append(individual);
        }
        // Three haplotypes with counts 5, 3 and 2 fit a size of 10 by their sum, though there are
        // 3 entries. The closing bracket may stand on its own line or end the last entry.
        sizesHold &=
            (seesBracket() || line.endsWith(u'}')) && (entries == size || total == size || fractions);
        ++sample;
    }

    // Without a separator each character is an allele. Otherwise the first character of the
    // separator becomes a blank, and runs of blanks count as one.
    QStringList alleles(QString text) {
        text.replace(u'\t', u' ');
        QStringList result;
        if (separator == u"NONE") {
            for (const QChar c : text.remove(u' ')) result.append(characterCell(c));
        } else {
            if (separator != u"WHITESPACE" && separator != u"TAB" && !separator.isEmpty())
                text.replace(separator.front(), u' ');
            result = text.split(u' ', Qt::SkipEmptyParts);
        }
        for (QString &allele : result)
            if (allele.compare(missing, Qt::CaseInsensitive) == 0) allele = characterCell(u'?');
        // The first haplotype sets the number of loci by which the later ones are judged.
        if (loci == 0) loci = result.size();
        uneven |= result.size() != loci;
        return result;
    }

    // These are views into the text given to the constructor, which must outlive the reader.
    QList<QStringView> lines;
    qsizetype position = 0;
    QStringView line, key, value;

    QStringView separator = u"WHITESPACE";
    QString missing = "?";
    bool diploid = false, frequencies = false;
    int size = 0, sample = 0;
    std::optional<int> samples; // as stated
    bool sizesHold = true;
    qsizetype loci = 0; // of the first haplotype
    bool uneven = false;
    QList<Individual> individuals;
};

} // namespace

Sheet readArlequin(QStringView text, Notices &notices) {
    ArlequinReader reader(text);
    const QList<Individual> individuals = reader.read();
    if (!reader.isAsStated()) notices.append(notAsStated("samples and individuals"));
    if (reader.lacksAlleles())
        notices.append({Notice::Kind::Warning,
                        "Not all haplotypes have as many alleles as the first, so some "
                        "alleles may stand in the wrong columns. Check the rows."});
    // The widest individual sets the number of columns, with one more for the sample. Shorter rows
    // leave their last cells unset.
    qsizetype columns = 0;
    for (const Individual &individual : individuals) columns = std::max(columns, individual.values.size());
    Sheet sheet;
    makeRoom(sheet, individuals.size(), columns + 1);
    sheet.setCell(typeRow, firstDataColumn, "Group");
    sheet.setCell(nameRow, firstDataColumn, "Sample");
    for (int column = firstDataColumn + 1; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, columnNumber(column - 1)); // the first locus is number 1
    for (int i = 1; i <= individuals.size(); ++i) {
        const Individual &individual = individuals[i - 1];
        sheet.setCell(dataRow(i), rowNameColumn, individual.name);
        sheet.setCell(dataRow(i), firstDataColumn, QString::number(individual.sample));
        for (int k = 1; k <= individual.values.size(); ++k)
            sheet.setCell(dataRow(i), dataColumn(k + 1), individual.values[k - 1]);
    }
    return sheet;
}
