#include "formats/arlequin.h"

#include "formats/reading.h"

#include <algorithm>

bool isArlequin(QStringView text) { return text.startsWith(u"[Profile]"); }

namespace {

struct Individual {
    QString name;
    int sample;
    QStringList values;
};

bool isBlank(QChar c) { return c == u' ' || c == u'\t'; }

// Up to the first character of which `ends` is true.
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
            if (key == u"SampleSize") size = toInteger(value);
            if (key == u"SampleData") readSample();
        }
        return individuals;
    }

private:
    // Splits the next line, without its comment, into a key and a value.
    bool nextLine() {
        if (position == lines.size()) return false;
        line = lines[position++];
        key = head(line, [](QChar c) { return isBlank(c) || c == u'='; });
        line = line.left(key.size() + head(line.mid(key.size()), [](QChar c) { return c == u'#'; }).size());
        value = line.mid(key.size()).trimmed();
        if (value.startsWith(u'=')) value = value.mid(1).trimmed();
        return true;
    }

    void readProfile() {
        while (nextLine() && key != u"[Data]") {
            if (key == u"NbSamples" || key == u"GameticPhase" || key == u"RecessiveData") toInteger(value);
            if (key == u"GenotypicData") diploid = toInteger(value) == 1;
            if (key == u"DataType") frequencies = value == u"FREQUENCY";
            if (key == u"LocusSeparator") separator = value;
            if (key == u"MissingData" && !value.isEmpty()) missing = value[value.size() > 1 ? 1 : 0];
        }
    }

    void readSample() {
        for (int i = 0; i < size && nextLine() && !key.startsWith(u'}'); ++i) {
            Individual individual{key.toString(), sample, {value.toString()}};
            if (!frequencies) {
                const QStringView count = head(value, isBlank); // of the haplotype
                if (count.size() == value.size()) {
                    position = lines.size();
                    return;
                }
                individual.values = alleles(value.mid(count.size()).toString().toUpper());
                if (diploid && nextLine()) individual.values += alleles(line.toString());
            }
            individuals.append(individual);
        }
        ++sample;
    }

    QStringList alleles(QString text) const {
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
        return result;
    }

    QList<QStringView> lines;
    qsizetype position = 0;
    QStringView line, key, value;

    QStringView separator = u"WHITESPACE";
    QString missing = "?";
    bool diploid = false, frequencies = false;
    int size = 0, sample = 0;
    QList<Individual> individuals;
};

} // namespace

Sheet readArlequin(QStringView text) {
    const QList<Individual> individuals = ArlequinReader(text).read();
    qsizetype columns = 0;
    for (const Individual &individual : individuals) columns = std::max(columns, individual.values.size());
    Sheet sheet;
    makeRoom(sheet, individuals.size(), columns + 1);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, QString::number(column));
    sheet.setCell(typeRow, firstDataColumn, "Group");
    for (int i = 1; i <= individuals.size(); ++i) {
        const Individual &individual = individuals[i - 1];
        sheet.setCell(dataRow(i), rowNameColumn, individual.name);
        sheet.setCell(dataRow(i), firstDataColumn, QString::number(individual.sample));
        for (int k = 1; k <= individual.values.size(); ++k)
            sheet.setCell(dataRow(i), dataColumn(k + 1), individual.values[k - 1]);
    }
    return sheet;
}
