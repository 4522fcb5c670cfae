#include "formats/rasc.h"

#include "document/handover.h"
#include "document/numbertext.h"
#include "document/refusals.h"
#include "formats/reading.h"
#include "formats/writing.h"

#include <QHash>

#include <algorithm>
#include <cmath>

static constexpr int codeWidth = 4, codesPerLine = 20;
static constexpr int depthWidth = 7, depthsPerLine = 9;
static constexpr int depthLineLength = depthsPerLine * (depthWidth + 1) - 1;
static constexpr int taxonNameLength = 40;
static const char *const wellEnd = "-999", *const fileEnd = "LAST", *const decimalMark = "DECIMAL DEPTH FILE";

bool isRasc(QStringView text) {
    const QList<QStringView> lines = splitLines(text);
    return !lines.isEmpty() && lines.last() == QLatin1String(fileEnd);
}

// ---- Reading ----

namespace {

struct Well {
    QString name;
    QList<int> events; // taxon codes, negative at the depth of the one before
    QList<double> depths = {};
};

QString readName(QStringView line) { return line.trimmed().toString().replace(u' ', u'_'); }

bool endsList(QStringView line) { return line.trimmed().isEmpty() || line == QLatin1String(fileEnd); }

QStringList readTaxa(QStringView text) {
    QStringList taxa;
    for (const QStringView line : splitLines(text)) {
        if (line == QLatin1String(fileEnd)) break;
        taxa.append(readName(line.left(taxonNameLength)));
    }
    return taxa;
}

// False when the line ends the well.
bool readEvents(QStringView line, QList<int> &events) {
    for (int k = 0; k < codesPerLine; ++k) {
        const QStringView code = line.mid(k * codeWidth, codeWidth).trimmed();
        if (code == QLatin1String(wellEnd)) return false;
        if (!code.isEmpty()) events.append(toInteger(code));
    }
    return true;
}

QList<Well> readWells(QStringView text) {
    const QList<QStringView> lines = splitLines(text);
    QList<Well> wells;
    for (qsizetype i = 0; i < lines.size() && !endsList(lines[i]);) {
        Well well{readName(lines[i++]), {}};
        bool more = true;
        while (more && i < lines.size() && !lines[i].isEmpty()) more = readEvents(lines[i++], well.events);
        wells.append(well);
    }
    return wells;
}

class DepthReader {
public:
    explicit DepthReader(QStringView text) : lines(splitLines(text)) {
        decimal = lines.value(0).trimmed().toString().replace(u'_', u' ') == QLatin1String(decimalMark);
    }

    void read(QList<Well> &wells) {
        QHash<QString, qsizetype> numbers;
        for (qsizetype w = wells.size() - 1; w >= 0; --w) numbers[wells[w].name] = w;

        qsizetype next = 0; // the wells stand in the same order, which tells apart those of one name
        for (qsizetype i = decimal ? 1 : 0; i < lines.size() && !endsList(lines[i]);) {
            const QString name = readName(lines[i]);
            if (next == wells.size() || wells[next].name != name) next = numbers.value(name, -1);
            if (next < 0) throw Refused{"Could not find well " + name + " in depth file"};
            for (i += decimal ? 3 : 2; i < lines.size() && readLine(lines[i], wells[next].depths);) ++i;
            ++next;
        }
    }

private:
    // False when the line holds no depths.
    bool readLine(QStringView line, QList<double> &depths) const {
        if (!decimal) return line.size() == 78 && readFields(line, 13, 6, 5, depths);
        if (line.size() == depthLineLength)
            return readFields(line, depthsPerLine, depthWidth + 1, depthWidth, depths);
        return line.size() < depthLineLength && line.endsWith(u',')
            && readFields(line, line.size() / (depthWidth + 1), depthWidth + 1, depthWidth, depths);
    }

    static bool readFields(QStringView line, qsizetype count, int distance, int width,
                           QList<double> &depths) {
        for (qsizetype k = 0; k < count; ++k)
            depths.append(toNumber(line.mid(k * distance, width).trimmed()));
        return true;
    }

    QList<QStringView> lines;
    bool decimal = false;
};

// A depth of 0 is none: it fills the lines of whole numbers, and in the sheet it means "absent".
void enterDepths(const Well &well, const QStringList &taxa, Sheet &sheet, int row, Notices &notices) {
    qsizetype levels = 0;
    int withoutDepth = 0, withoutName = 0;
    for (const int code : well.events) {
        if (code > 0) ++levels;
        const qint64 taxon = std::abs(qint64(code));
        const double depth = well.depths.value(levels - 1);
        if (taxa.value(taxon - 1).isEmpty()) ++withoutName;
        if (depth == 0)
            ++withoutDepth;
        else if (taxon >= 1 && taxon <= taxa.size())
            sheet.setCell(row, dataColumn(static_cast<int>(taxon)), generalNumber(depth));
    }

    const auto warn = [&](const QString &text) {
        notices.append({Notice::Kind::Warning, "Well " + well.name + ": " + text});
    };
    const auto events = [](int count) {
        return QString::number(count) + (count == 1 ? " event" : " events");
    };
    if (withoutDepth > 0) warn("no depth for " + events(withoutDepth) + ", read as absent");
    if (withoutName > 0) warn("no name in the dictionary for " + events(withoutName));
    if (std::ranges::any_of(well.depths.mid(levels), [](double depth) { return depth != 0; }))
        warn("more depths than events");
}

} // namespace

Sheet readRasc(QStringView data, QStringView dictionary, QStringView depths, Notices &notices) {
    const QStringList taxa = readTaxa(dictionary);
    QList<Well> wells = readWells(data);
    DepthReader(depths).read(wells);

    Sheet sheet;
    makeRoom(sheet, wells.size(), taxa.size());
    for (int k = 1; k <= taxa.size(); ++k) sheet.setCell(nameRow, dataColumn(k), taxa[k - 1]);
    for (int w = 1; w <= wells.size(); ++w) {
        const Well &well = wells[w - 1];
        sheet.setCell(dataRow(w), rowNameColumn, well.name);
        for (int k = 1; k <= taxa.size(); ++k) sheet.setCell(dataRow(w), dataColumn(k), "0");
        enterDepths(well, taxa, sheet, dataRow(w), notices);
    }
    return sheet;
}

// ---- Writing ----

namespace {

struct Event {
    double depth;
    int taxon;
};

// A name on a line of its own.
QString writtenName(const QString &name, bool fits) {
    const QString text = QString(name).replace(u'_', u' ');
    if (!fits || text.trimmed().isEmpty() || text == QLatin1String(fileEnd))
        throw Unwritable{"RASC files can't hold the name \"" + name + "\""};
    return text;
}

QList<Event> events(const Sheet &sheet, int row, int lastColumn) {
    QList<Event> result;
    for (int column = firstDataColumn; column <= lastColumn; ++column) {
        const QString &cell = sheet.cell(row, column);
        const auto depth = readNumber(cell.trimmed());
        if (!depth)
            throw Unwritable{"RASC files need a number, not \"" + cell + "\", in "
                             + cellPlace(sheet, row, column)};
        if (*depth == 0) continue;
        if (*depth < 0.005 || *depth >= 9999.995)
            throw Unwritable{"RASC files hold depths from 0.01 to 9999.99, not " + cell + " in "
                             + cellPlace(sheet, row, column)};
        result.append({*depth, column - firstDataColumn + 1});
    }
    std::stable_sort(result.begin(), result.end(),
                     [](const Event &a, const Event &b) { return a.depth < b.depth; });
    return result;
}

void writeWell(const QList<Event> &events, const QString &name, QStringList &data, QStringList &depths) {
    QStringList codes, levels;
    for (int i = 0; i < events.size(); ++i) {
        const bool repeats = i > 0 && events[i].depth == events[i - 1].depth;
        const QString code = QString::number(repeats ? -events[i].taxon : events[i].taxon);
        if (code.size() > codeWidth || code == QLatin1String(wellEnd))
            throw Unwritable{"RASC files can't hold taxon number " + code.mid(repeats) + " in well " + name};
        codes.append(code.rightJustified(codeWidth));
        if (!repeats)
            levels.append(fixedNumber(events[i].depth, 2, Separator::Point).rightJustified(depthWidth, u'0'));
    }
    codes.append(wellEnd);

    data.append(name);
    for (int i = 0; i < codes.size(); i += codesPerLine)
        data.append(codes.mid(i, codesPerLine).join(QString()));
    depths << name << "M000.000000.0"
           << "AUTHOR none";
    for (int i = 0; i < levels.size(); i += depthsPerLine) {
        const QStringList line = levels.mid(i, depthsPerLine);
        depths.append(line.join(u',') + (line.size() < depthsPerLine ? "," : ""));
    }
}

} // namespace

RascFiles writeRasc(const Sheet &sheet) {
    const Sheet::Extent extent = dataExtent(sheet);
    QStringList dictionary, data, depths{decimalMark};
    for (int column = firstDataColumn; column <= extent.column; ++column) {
        const QString &name = sheet.columnName(column);
        dictionary.append(writtenName(name, name.size() <= taxonNameLength));
    }
    for (int row = firstDataRow; row <= extent.row; ++row) {
        const QString &name = sheet.rowName(row);
        writeWell(events(sheet, row, extent.column), writtenName(name, !name.endsWith(u',')), data, depths);
    }
    return {joinLines(data << fileEnd), joinLines(dictionary << fileEnd), joinLines(depths << fileEnd)};
}
