#include "formats/ntsys.h"

#include "document/numbertext.h"
#include "formats/reading.h"
#include "formats/scanner.h"
#include "formats/writing.h"

#include <algorithm>

// ---- Reading ----

namespace {

const char *const tooFewValues = "The file has fewer values than its first line states";

// The fields between blanks and commas. Where one is missing the file is refused.
class NtsysFields {
public:
    explicit NtsysFields(QStringView text) {
        for (const QStringView line : splitLines(text))
            if (!line.trimmed().isEmpty() && !line.startsWith(u'"') && !line.startsWith(u'\''))
                lines.append(line);
    }

    bool hasLines() const { return !lines.isEmpty(); }

    void startLine() {
        if (lines.isEmpty()) throw Refused{};
        fields = Scanner(lines.takeFirst(), {.separators = " \t,"});
    }

    QString onLine() {
        const Token field = fields.next();
        if (!field) throw Refused{};
        return field.text;
    }

    QString next() { // on this line or a later one
        Token field = fields.next();
        while (!field) {
            if (lines.isEmpty()) throw Refused{tooFewValues};
            startLine();
            field = fields.next();
        }
        return field.text;
    }

    void endLine() { surplus |= bool(fields.next()); }
    bool hasSurplus() const { return surplus || hasLines(); } // once all that is stated has been read

private:
    QList<QStringView> lines;
    Scanner fields{QStringView(), {.separators = ""}};
    bool surplus = false;
};

struct Header {
    int type = 0, rows = 0, columns = 0;
    QChar rowLabels;
    bool columnLabels = false;
    std::optional<double> missing;

    bool symmetric() const { return type != 1; }
};

// A count and the letter that may follow it.
std::pair<int, QChar> count(QString field) {
    QChar suffix;
    if (!field.back().isDigit()) {
        suffix = field.back().toUpper();
        field.chop(1);
    }
    return {toInteger(field), suffix};
}

Header readHeader(NtsysFields &fields) {
    Header header;
    fields.startLine();
    header.type = readInteger(fields.onLine()).value_or(0);
    if (header.type < 1 || header.type > 3) throw Refused{};
    std::tie(header.rows, header.rowLabels) = count(fields.onLine());
    const auto [columns, suffix] = count(fields.onLine());
    header.columns = columns;
    header.columnLabels = suffix == u'L';
    if (toInteger(fields.onLine()) == 1) header.missing = toNumber(fields.onLine());
    return header;
}

void checkSize(const Header &header, qsizetype length) {
    const qint64 rows = header.rows, columns = header.columns;
    if (rows < 1 || columns < 1 || (header.symmetric() && rows != columns)) throw Refused{};
    if ((header.symmetric() ? rows * (rows + 1) / 2 : rows * columns) > length) throw Refused{tooFewValues};
}

void readLabels(const Header &header, NtsysFields &fields, Sheet &sheet) {
    const auto readLine = [&](bool ofRows, int count) {
        fields.startLine();
        for (int i = 1; i <= count; ++i) {
            const QString label = fields.onLine();
            if (ofRows || header.symmetric()) sheet.setCell(dataRow(i), rowNameColumn, label);
            if (!ofRows || header.symmetric()) sheet.setCell(nameRow, dataColumn(i), label);
        }
        fields.endLine();
    };
    if (header.rowLabels == u'L') readLine(true, header.rows);
    if (header.columnLabels) readLine(false, header.columns);
}

} // namespace

Sheet readNtsys(QStringView text, Notices &notices) {
    NtsysFields fields(text);
    const Header header = readHeader(fields);
    checkSize(header, text.size());
    Sheet sheet = makeSheet(header.rows, header.columns);
    for (int j = 27; j <= header.columns; ++j) sheet.setCell(nameRow, dataColumn(j), QString());
    readLabels(header, fields, sheet);

    int i = 1;
    for (; i <= header.rows && fields.hasLines(); ++i) {
        fields.startLine();
        if (header.rowLabels == u'B') sheet.setCell(dataRow(i), rowNameColumn, fields.next());
        for (int j = 1; j <= (header.symmetric() ? i : header.columns); ++j) {
            QString value = fields.next();
            if (header.missing && readNumber(value) == header.missing) value = "?";
            sheet.setCell(dataRow(i), dataColumn(j), value);
            if (header.symmetric()) sheet.setCell(dataRow(j), dataColumn(i), value);
        }
        if (header.rowLabels == u'E') sheet.setCell(dataRow(i), rowNameColumn, fields.next());
        fields.endLine();
    }
    if (i <= header.rows || fields.hasSurplus()) notices.append(notAsStated("rows and columns"));
    return sheet;
}

// ---- Writing ----

// -9999, or the first number of its kind that is no value.
static double missingCode(const Tmyarray &data) {
    const auto isValue = [&](double code) {
        for (int i = 1; i <= data.numrows; ++i)
            for (int j = 1; j <= data.numcolumns; ++j)
                if (data.arr[i][j] == code) return true;
        return false;
    };
    double code = -9999;
    while (isValue(code)) code = 10 * code - 9;
    return code;
}

QByteArray writeNtsys(const Tmyarray &data) {
    if (data.numcolumns == 0) throw Unwritable{"No valid data in array"};
    const auto name = [](const QString &name, int i) { return fieldName(name, " ,\"'", i) + ' '; };
    const QString missing = writtenNumber(missingCode(data));

    QStringList rows;
    bool complete = true;
    for (int i = 1; i <= data.numrows; ++i) {
        QString row = name(data.rownames[i - 1], i);
        for (int j = 1; j <= data.numcolumns; ++j) {
            const double value = data.arr[i][j];
            complete = complete && !num::isMissing(value);
            row += (num::isMissing(value) ? missing : writtenNumber(value)) + ' ';
        }
        rows.append(row);
    }

    QString names;
    for (int j = 1; j <= data.numcolumns; ++j) names += name(data.colnames[j - 1], j);
    const QString header = QString("1 %1B %2L %3").arg(data.numrows).arg(data.numcolumns);
    return joinLines(QStringList{header.arg(complete ? "0" : "1 " + missing), names} + rows);
}
