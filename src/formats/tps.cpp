/*
 * Recognises, reads and writes TPS text, where "LM=n" opens a specimen and its points, name and
 * scale follow or precede. Reading has two stages: TpsReader goes through the tokens once and
 * collects specimens with their coordinates still as text, then readTps() scales them and lays out
 * one row for each. What cannot be represented ends in Refused, while doubts become notices. The
 * reader's two public flags are complete only after read() has returned.
 */
#include "formats/tps.h"

#include "document/numbertext.h"
#include "formats/reading.h"
#include "formats/scanner.h"
#include "formats/writing.h"
#include "numerics/arrays.h"

#include <QRegularExpression>

#include <algorithm>
#include <utility>

// With "=" among the separators, "LM=5" and "LM 5" give the same tokens.
static constexpr TokenRules rules{.separators = "\t\n\r ="};

// A table may be headed "ID", too. But there no "=" follows, nor a line with a count of landmarks.
bool isTps(QStringView text) {
    Scanner scanner(text, rules);
    const Token first = scanner.next();
    if (!first.is("IMAGE") && !first.is("ID") && !first.is("LM")) return false;
    // Relies on next() halting right behind the word, so that the "=" is still in the rest of the
    // line.
    if (scanner.restOfLine().trimmed().startsWith(u'=')) return true;
    static const QRegularExpression count("^[ \t]*LM[ \t=]+\\d+[ \t\r]*$",
                                          QRegularExpression::MultilineOption
                                              | QRegularExpression::CaseInsensitiveOption);
    return text.contains(count);
}

// ---- Reading ----

namespace {

struct Specimen {
    QString name;
    int landmarks;
    double scale;
    bool hasScale; // of its own
    QStringList coordinates = {};
    bool asStated = true; // it has as many points as its count says
};

// Needs a token with text, since front() is called on it; readPoints() tests for the end first.
bool isKeyword(const Token &token) {
    static constexpr const char *keywords[] = {"LM", "ID", "IMAGE", "COMMENT", "SCALE", "CURVES", "OUTLINES"};
    return token.text.front().isLetter()
        && std::ranges::any_of(keywords, [&](const char *keyword) { return token.is(keyword); });
}

class TpsReader {
public:
    explicit TpsReader(QStringView text) : scanner(text, rules) {}

    QList<Specimen> read() {
        for (Token token = scanner.next(); token; token = scanner.next()) {
            if (token.is("LM"))
                readLandmarks();
            else if (token.is("CURVES") || token.is("OUTLINES"))
                readCurve();
            else if (readDescription(token))
                lostSpecimen |= numberFollows();
        }
        // With names ahead of "LM", a name still waiting at the end has no specimen to go to. With
        // names behind, the last specimen should have got one if the first did.
        lostSpecimen |= namesFirst && named;
        lostName = !namesFirst && !named && !specimens.isEmpty() && !specimens.first().name.isEmpty();
        return specimens;
    }

    bool lostSpecimen = false; // its "LM" line is missing
    bool lostName = false;     // the last specimen has none, unlike the first

private:
    // False when the word means nothing here.
    bool readDescription(const Token &token) {
        // Takes the whole line, so that words in a path or remark such as "scale" are not read as
        // keywords.
        if (token.is("IMAGE") || token.is("COMMENT"))
            scanner.restOfLine();
        else if (token.is("ID"))
            readName();
        else if (token.is("SCALE"))
            readScale();
        else
            return false;
        return true;
    }

    // What stands before the first specimen's coordinates does so for all specimens.
    void readName() {
        QStringView line = scanner.restOfLine().trimmed();
        if (line.startsWith(u'=')) line = line.mid(1).trimmed();
        // The place of the first name decides for the whole file: ahead of any "LM" it waits in
        // nextName for the next specimen, otherwise it goes to the last one read.
        if (specimens.isEmpty()) namesFirst = true;
        // Two names without an "LM" between them.
        lostSpecimen |= named;
        if (namesFirst)
            nextName = line.toString();
        else if (!named)
            specimens.last().name = line.toString();
        named = true;
    }

    // A scale is in force until the next one.
    void readScale() {
        scale = toNumber(scanner.next().text);
        if (specimens.isEmpty()) scalesFirst = true;
        // A scale ahead of the first "LM" marks the next specimen through scaled. Otherwise it
        // belongs to the specimen just read, and later ones inherit it: with 0.5 behind the first
        // and nothing behind the second, the second is scaled by 0.5, too, but has no scale of its
        // own.
        if (scalesFirst) {
            scaled = true;
            return;
        }
        specimens.last().scale = scale;
        specimens.last().hasScale = true;
    }

    void readLandmarks() {
        const int count = toInteger(scanner.next().text);
        // The exchange clears scaled, so that only the first specimen behind a scale line counts
        // as having its own.
        specimens.append({nextName, count, scale, std::exchange(scaled, false)});
        nextName.clear();
        named = false;
        readPoints(count);
    }

    void readCurve() {
        if (specimens.isEmpty()) {
            lostSpecimen = true;
            return;
        }
        // An outline is accepted only behind "LM=0": then "OUTLINES=1" and "POINTS=50" lead to 100
        // numbers.
        if (specimens.last().landmarks > 0)
            throw Refused{"No support for combination of landmarks/curves/outlines in one specimen"};
        const int curves = toInteger(scanner.next().text);
        if (curves > 1) throw Refused{"No support for multiple curves/outlines in one specimen"};
        if (curves < 1) return;
        // Coordinates already there come from an earlier curve, with no "LM" since.
        lostSpecimen |= !specimens.last().coordinates.isEmpty();
        scanner.next(); // POINTS
        readPoints(toInteger(scanner.next().text));
    }

    void readPoints(int count) {
        Specimen &specimen = specimens.last();
        // Counted in 64 bits, as twice a large count would overflow an int.
        for (qint64 i = 0; i < 2 * qint64(count); ++i) {
            // A keyword that comes too early is handed back by restoring this copy, so that read()
            // meets it again as the start of the next part.
            const Scanner before = scanner;
            const Token token = scanner.next();
            if (!token || isKeyword(token)) {
                scanner = before;
                specimen.asStated = false;
                return;
            }
            toNumber(token.text);
            // Kept as text, so that an unscaled coordinate reaches the sheet with the digits of
            // the file.
            specimen.coordinates.append(token.text);
        }
        // Surplus numbers are not stored: "LM=3" followed by 8 numbers keeps 6, and read() passes
        // over the other two as words without meaning.
        if (numberFollows()) specimen.asStated = false;
    }

    // Looks ahead on a copy, so that the scanner itself stays where it is.
    bool numberFollows() const { return readNumber(Scanner(scanner).next().text).has_value(); }

    Scanner scanner;
    QList<Specimen> specimens;
    QString nextName;
    double scale = 1;
    bool namesFirst = false, scalesFirst = false;
    bool named = false, scaled = false; // since the last "LM"
};

} // namespace

static QString coordinateCell(const QString &text, double scale) {
    const double value = toNumber(text);
    if (scale != 1 && !num::isMissing(value)) return generalNumber(value * scale);
    return QString(text).replace(u'.', decimalSeparator());
}

Sheet readTps(QStringView text, Notices &notices) {
    TpsReader reader(text);
    const QList<Specimen> specimens = reader.read();
    if (specimens.isEmpty()) throw Refused{"No LM tags found in TPS file"};
    if (reader.lostSpecimen) notices.append(notAsStated("specimens and points"));
    // back() needs a text that isn't empty, which the check for specimens above has ensured.
    if (reader.lostName && !text.back().isSpace()) notices.append(endsWithinLine());
    const bool scaled = std::ranges::any_of(specimens, &Specimen::hasScale);

    qsizetype columns = 0;
    for (const Specimen &specimen : specimens) columns = std::max(columns, specimen.coordinates.size());
    Sheet sheet = makeSheet(specimens.size(), std::max<qsizetype>(columns, 26));
    // Columns 1 to 4 are X1, Y1, X2 and Y2.
    for (int k = 1; k <= columns; ++k)
        sheet.setCell(nameRow, dataColumn(k), (k % 2 ? "X" : "Y") + QString::number((k + 1) / 2));
    for (int i = 1; i <= specimens.size(); ++i) {
        const Specimen &specimen = specimens[i - 1];
        // Set before the notices, which ask the sheet for the name of this row.
        if (!specimen.name.isEmpty()) sheet.setCell(dataRow(i), rowNameColumn, specimen.name);
        if (!specimen.asStated)
            notices.append(
                {Notice::Kind::Warning, "Specimen " + sheet.rowName(dataRow(i))
                                            + " does not have the number of points that the file states"});
        // A file in which no specimen has a scale of its own gives no such notice.
        if (scaled && !specimen.hasScale)
            notices.append({Notice::Kind::Warning, "Specimen " + sheet.rowName(dataRow(i))
                                                       + " has no scale of its own in the file: "
                                                       + generalNumber(specimen.scale) + " is used"});
        for (int k = 1; k <= specimen.coordinates.size(); ++k)
            sheet.setCell(dataRow(i), dataColumn(k),
                          coordinateCell(specimen.coordinates[k - 1], specimen.scale));
    }
    return sheet;
}

// ---- Writing ----

QByteArray writeTps(const Tmyarray &data) {
    if (data.numcolumns == 0 || data.numcolumns % 2 != 0)
        throw Unwritable{
            "TPS files need two numeric columns for each landmark. A size column must not be selected"};
    const int landmarks = data.numcolumns / 2;
    QStringList lines;
    for (int i = 1; i <= data.numrows; ++i) {
        lines.append("LM=" + QString::number(landmarks));
        // Landmark 3 stands in columns 5 and 6; arr counts from 1, rownames from 0.
        for (int k = 1; k <= landmarks; ++k)
            lines.append(writtenNumber(data.arr[i][2 * k - 1]) + ' ' + writtenNumber(data.arr[i][2 * k]));
        // Behind the points, where readName() gives it to the specimen just read.
        lines.append("ID=" + fieldName(data.rownames[i - 1], rules.separators, i));
    }
    return joinLines(lines);
}
