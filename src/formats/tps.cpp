#include "formats/tps.h"

#include "document/numbertext.h"
#include "formats/reading.h"
#include "formats/scanner.h"
#include "formats/writing.h"

#include <algorithm>

static constexpr TokenRules rules{.separators = "\t\n\r ="};

bool isTps(QStringView text) {
    const Token first = Scanner(text, rules).next();
    return first.is("IMAGE") || first.is("ID") || first.is("LM");
}

// ---- Reading ----

namespace {

struct Specimen {
    QString name;
    int landmarks;
    double scale;
    QStringList coordinates = {};
    bool asStated = true; // it has as many points as its count says
};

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
            if (token.is("IMAGE") || token.is("COMMENT"))
                scanner.restOfLine();
            else if (token.is("ID"))
                readName();
            else if (token.is("SCALE"))
                readScale();
            else if (token.is("LM"))
                readLandmarks();
            else if (!specimens.isEmpty() && (token.is("CURVES") || token.is("OUTLINES")))
                readCurve();
        }
        return specimens;
    }

private:
    // What stands before the first specimen's coordinates does so for all specimens.
    void readName() {
        QStringView line = scanner.restOfLine().trimmed();
        if (line.startsWith(u'=')) line = line.mid(1).trimmed();
        const QString name = line.toString();
        if (specimens.isEmpty()) namesFirst = true;
        (namesFirst ? nextName : specimens.last().name) = name;
    }

    // In force until the next one.
    void readScale() {
        scale = toNumber(scanner.next().text);
        if (specimens.isEmpty()) scalesFirst = true;
        if (!scalesFirst) specimens.last().scale = scale;
    }

    void readLandmarks() {
        const int count = toInteger(scanner.next().text);
        specimens.append({nextName, count, scale});
        nextName.clear();
        readPoints(count);
    }

    void readCurve() {
        if (specimens.last().landmarks > 0)
            throw Refused{"No support for combination of landmarks/curves/outlines in one specimen"};
        const int curves = toInteger(scanner.next().text);
        if (curves > 1) throw Refused{"No support for multiple curves/outlines in one specimen"};
        if (curves < 1) return;
        scanner.next(); // POINTS
        readPoints(toInteger(scanner.next().text));
    }

    void readPoints(int count) {
        Specimen &specimen = specimens.last();
        for (qint64 i = 0; i < 2 * qint64(count); ++i) {
            const Scanner before = scanner;
            const Token token = scanner.next();
            if (!token || isKeyword(token)) {
                scanner = before;
                specimen.asStated = false;
                return;
            }
            toNumber(token.text);
            specimen.coordinates.append(token.text);
        }
        if (readNumber(Scanner(scanner).next().text)) specimen.asStated = false;
    }

    Scanner scanner;
    QList<Specimen> specimens;
    QString nextName;
    double scale = 1;
    bool namesFirst = false, scalesFirst = false;
};

} // namespace

static QString coordinateCell(const QString &text, double scale) {
    if (scale != 1) return generalNumber(toNumber(text) * scale);
    return QString(text).replace(u'.', decimalSeparator());
}

Sheet readTps(QStringView text, Notices &notices) {
    const QList<Specimen> specimens = TpsReader(text).read();
    if (specimens.isEmpty()) throw Refused{"No LM tags found in TPS file"};

    qsizetype columns = 0;
    for (const Specimen &specimen : specimens) columns = std::max(columns, specimen.coordinates.size());
    Sheet sheet = makeSheet(specimens.size(), std::max<qsizetype>(columns, 26));
    for (int k = 1; k <= columns; ++k)
        sheet.setCell(nameRow, dataColumn(k), (k % 2 ? "X" : "Y") + QString::number((k + 1) / 2));
    for (int i = 1; i <= specimens.size(); ++i) {
        const Specimen &specimen = specimens[i - 1];
        if (!specimen.name.isEmpty()) sheet.setCell(dataRow(i), rowNameColumn, specimen.name);
        if (!specimen.asStated)
            notices.append(
                {Notice::Kind::Warning, "Specimen " + sheet.rowName(dataRow(i))
                                            + " does not have the number of points that the file states"});
        for (int k = 1; k <= specimen.coordinates.size(); ++k)
            sheet.setCell(dataRow(i), dataColumn(k),
                          coordinateCell(specimen.coordinates[k - 1], specimen.scale));
    }
    return sheet;
}

// ---- Writing ----

QByteArray writeTps(const Tmyarray &data) {
    const int landmarks = data.numcolumns / 2;
    if (landmarks == 0) throw Unwritable{"TPS files need two numeric columns for each landmark"};
    QStringList lines;
    for (int i = 1; i <= data.numrows; ++i) {
        lines.append("LM=" + QString::number(landmarks));
        for (int k = 1; k <= landmarks; ++k)
            lines.append(writtenNumber(data.arr[i][2 * k - 1]) + ' ' + writtenNumber(data.arr[i][2 * k]));
        lines.append("ID=" + fieldName(data.rownames[i - 1], rules.separators, i));
    }
    return joinLines(lines);
}
