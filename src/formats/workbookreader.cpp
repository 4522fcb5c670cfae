/*
 * Reads the first worksheet of an Excel workbook as texts with their places and puts them into a
 * sheet. openWorkbook() finds the stream of records, and WorkbookReader goes through it in two
 * passes: the global records give the date base, formats, shared texts and the sheet's position,
 * then the sheet's own records give the cells. The order is fixed, as cells refer to texts and
 * formats by their index. RecordData hides that a long record is split into several.
 * readWorkbook() finally moves the cells to the wanted place.
 */
#include "formats/workbook.h"

#include "document/numbertext.h"
#include "document/windows1252.h"
#include "formats/compoundfile.h"
#include "formats/littleendian.h"
#include "formats/reading.h"

#include <QDateTime>
#include <QHash>
#include <QRegularExpression>

#include <algorithm>
#include <bit>
#include <cmath>

namespace {

enum RecordType : quint16 {
    StartOfStream = 0x0809,
    EndOfStream = 0x000A,
    Password = 0x002F,
    DateMode = 0x0022,
    NumberFormat = 0x041E,
    CellFormat = 0x00E0,
    SheetPlace = 0x0085,
    TextTable = 0x00FC,
    Continue = 0x003C,
    Number = 0x0203,
    ShortNumber = 0x027E,
    ShortNumbers = 0x00BD,
    Label = 0x0204,
    RichLabel = 0x00D6,
    LabelFromTable = 0x00FD,
    Formula = 0x0006,
    FormulaText = 0x0207,
    BoolOrError = 0x0205,
};

constexpr int Worksheet = 0x0010; // what a stream holds

// The bytes of a record and of those that continue it.
class RecordData {
public:
    explicit RecordData(QByteArrayView first) : parts{first} {}
    void append(QByteArrayView part) { parts.append(part); }

    // A value is taken from one part as a whole; the next part is opened only when the present one
    // is used up to its last byte.
    template <class T> T next() {
        if (left() == 0 && part + 1 < parts.size()) nextPart();
        const T value = numberAt<T>(parts[part], position);
        position += sizeof(T);
        return value;
    }

    qsizetype left() const { return parts[part].size() - position; } // of this record

    // Crosses from part to part: with 10 bytes left and a count of 25, the remaining 15 are
    // skipped in the next part. At the end of the last part it stops without an error.
    void skip(qint64 count) {
        for (; count > left() && part + 1 < parts.size(); nextPart()) count -= left();
        position += std::min<qint64>(count, left());
    }

    // Each part of the characters tells anew whether they take one byte or two.
    QString characters(int count, bool wide) {
        QString text;
        while (count > 0) {
            if (left() == 0) {
                // Throws when no part is left, which also ends the loop for a count larger than
                // the data.
                nextPart();
                wide = next<quint8>() & 1;
            }
            text += wide ? QChar(next<quint16>()) : QChar(next<quint8>());
            --count;
        }
        return text;
    }

    // The optional fields come in this order ahead of the characters, but what they measure lies
    // behind them: 4 bytes for each formatting run, then the extension. With 2 runs and an
    // extension of 10 bytes, 18 are skipped; otherwise the next text of the table would start at
    // the wrong byte.
    QString text() {
        const int count = next<quint16>();
        const int flags = next<quint8>();
        const int runs = flags & 8 ? next<quint16>() : 0;
        const qint64 extension = flags & 4 ? next<quint32>() : 0;
        const QString result = characters(count, flags & 1);
        skip(4 * runs + extension);
        return result;
    }

    QString bytes() { // of Excel 5 and 95
        const int count = next<quint16>();
        return fromWindows1252(
            parts[part].sliced(position, std::min<qsizetype>(count, left())).toByteArray());
    }

private:
    void nextPart() {
        if (part + 1 == parts.size()) throw Unreadable{"The workbook is damaged: a text ends too early"};
        ++part;
        position = 0;
    }

    QList<QByteArrayView> parts;
    qsizetype part = 0, position = 0;
};

class WorkbookReader {
public:
    // Keeps a reference, so the bytes must outlive the reader.
    explicit WorkbookReader(const QByteArray &stream) : stream(stream) {}

    Workbook read() {
        readRecords(0, [this](int type, RecordData data) { readGlobal(type, data); });
        if (sheet < 0) throw Unreadable{"The workbook has no sheet"};
        const bool isWhole = readRecords(sheet, [this](int type, RecordData data) { readCell(type, data); });
        return {cells, isWhole};
    }

private:
    // Reads the records of one stream, without the charts that lie in it. False if it has no end.
    template <class Use> bool readRecords(qsizetype position, Use use) {
        int depth = 0;
        while (position < stream.size()) {
            const int type = numberAt<quint16>(stream, position);
            RecordData data(content(position));
            // Continuing records are gathered before the record is used, as a text may run over
            // several of them.
            while (position + 4 <= stream.size() && numberAt<quint16>(stream, position) == Continue)
                data.append(content(position));
            // Raised before use() is called, so that the start record itself is reported at depth
            // 1. A chart within the sheet raises it to 2, which hides its records, and its end
            // brings it back to 1 without ending the loop.
            if (type == StartOfStream) ++depth;
            if (type == EndOfStream && --depth <= 0) return true;
            if (depth == 1) use(type, data);
        }
        return false;
    }

    // Moves on to the next record.
    QByteArrayView content(qsizetype &position) const {
        // A record has a head of 4 bytes, type and size, so that even an empty one moves the
        // position on and the loops end.
        const qsizetype size = numberAt<quint16>(stream, position + 2), start = position + 4;
        if (start + size > stream.size()) throw Unreadable{"The workbook is damaged: it ends too early"};
        position = start + size;
        return QByteArrayView(stream).sliced(start, size);
    }

    void readGlobal(int type, RecordData data) {
        if (type == Password) throw Unreadable{"The workbook is protected by a password"};
        if (type == StartOfStream) {
            // From this version on texts are Unicode with flags, before it plain bytes.
            wideTexts = data.next<quint16>() >= 0x0600;
            // A stream that begins with the worksheet has no global part: the second pass then
            // reads the same records again from the start.
            if (data.next<quint16>() == Worksheet) sheet = 0;
        }
        if (type == DateMode) firstDay = data.next<quint16>() ? QDate(1904, 1, 1) : QDate(1899, 12, 30);
        if (type == NumberFormat) {
            const int number = data.next<quint16>();
            // Without wideTexts, only the built-in format numbers tell dates and times.
            if (wideTexts) formats[number] = data.text();
        }
        if (type == CellFormat) {
            // Passes over the font. The list keeps the order of the records, since cells name
            // their format by its index here.
            data.skip(2);
            cellFormats.append(data.next<quint16>());
        }
        if (type == SheetPlace && sheet < 0) {
            const auto place = data.next<quint32>();
            // The upper byte is the kind of sheet; the first one of kind 0 is taken, and later
            // ones are ignored.
            const bool isChart = data.next<quint16>() >> 8 != 0;
            if (!isChart) sheet = place;
        }
        if (type == TextTable) {
            // Passes over the number of uses; the number of different texts follows.
            data.skip(4);
            const auto count = data.next<quint32>();
            for (quint32 i = 0; i < count; ++i) texts.append(data.text());
        }
    }

    void readCell(int type, RecordData data) {
        switch (type) {
        case FormulaText: // the result of the formula before it
            // The formula has already added its cell, with an empty text, so the last cell is the
            // one to fill.
            if (!cells.isEmpty()) cells.last().text = cellText(data);
            return;
        case ShortNumbers: {
            const int row = data.next<quint16>();
            // Each number takes 6 bytes, format and value, and the last column's index takes the
            // final 2. For two numbers 14 bytes are left, then 8, then 2, where the loop stops.
            for (int column = data.next<quint16>(); data.left() > 2; ++column) {
                const int format = data.next<quint16>();
                cells.append({row, column, numberText(shortNumber(data.next<quint32>()), format)});
            }
            return;
        }
        case Number:
        case ShortNumber:
        case Label:
        case RichLabel:
        case LabelFromTable:
        case Formula:
        case BoolOrError:
            break;
        default:
            return;
        }
        // Separate initialisers run from left to right, as the record demands; as arguments of one
        // call their order would be open.
        const int row = data.next<quint16>(), column = data.next<quint16>(), format = data.next<quint16>();
        cells.append({row, column, value(type, format, data)});
    }

    QString value(int type, int format, RecordData &data) const {
        switch (type) {
        case Number:
            return numberText(data.next<double>(), format);
        case ShortNumber:
            return numberText(shortNumber(data.next<quint32>()), format);
        case LabelFromTable:
            // An index beyond the table gives an empty text.
            return texts.value(data.next<quint32>());
        case Formula:
            return result(data.next<quint64>(), format);
        case BoolOrError: {
            // The value comes first, then whether it is an error code. TRUE becomes "1", an error
            // "?".
            const int value = data.next<quint8>();
            return data.next<quint8>() ? "?" : QString::number(value);
        }
        default:
            return cellText(data);
        }
    }

    QString cellText(RecordData &data) const { return wideTexts ? data.text() : data.bytes(); }

    // A number, or in its place a mark, the kind of result and its value.
    QString result(quint64 bits, int format) const {
        // With its upper 16 bits all set, the value is no ordinary number. Then the lowest byte is
        // the kind and the third the value: 0xFFFF000000010001 is the truth value 1.
        if (bits >> 48 != 0xFFFF) return numberText(std::bit_cast<double>(bits), format);
        const int kind = bits & 0xFF, value = bits >> 16 & 0xFF;
        if (kind == 1) return QString::number(value);
        return kind == 2 ? "?" : ""; // an error; or a text that follows
    }

    // A whole number, or the upper half of another; either may stand for its hundredth part.
    static double shortNumber(quint32 bits) {
        // Bit 1 chooses the whole number, whose signed shift keeps negative values; bit 0 chooses
        // the hundredth part. So 4939 is 1234 * 4 + 3 and gives 12.34.
        const double value = bits & 2 ? static_cast<qint32>(bits) >> 2
                                      : std::bit_cast<double>(quint64(bits & ~quint32(3)) << 32);
        return bits & 1 ? value / 100 : value;
    }

    QString numberText(double value, int format) const {
        constexpr double lastDay = 2958465; // of the year 9999
        const Meaning meaning = meaningOf(cellFormats.value(format));
        if (meaning == Meaning::Number || value < 0 || value > lastDay) return generalNumber(value);
        // Rounded to seconds before day and time are split, so that a value just short of midnight
        // becomes the next day.
        const qint64 seconds = std::llround(value * 86400), day = seconds / 86400;
        // Day 61 is 1 March 1900 counted from 30 December 1899. Days before 60 need one more: day
        // 1 becomes 1 January 1900.
        const bool beforeLeapDay = firstDay.year() == 1899 && day < 60; // Excel counts a 29 February 1900
        const QString date = firstDay.addDays(day + beforeLeapDay).toString(Qt::ISODate);
        const QString time = QTime::fromMSecsSinceStartOfDay(seconds % 86400 * 1000).toString(Qt::ISODate);
        // Some days shown as a time are a duration, such as 36:00:00.
        const bool hasNoDate = meaning == Meaning::Time ? day < 366 : day == 0 && seconds > 0;
        // The hours come from the whole value, minutes and seconds from the time of day: 1.5 days
        // are 129600 seconds, thus 36 and ":00:00".
        if (hasNoDate) return QString("%1").arg(seconds / 3600, 2, 10, QChar(u'0')) + time.mid(2);
        return seconds % 86400 == 0 ? date : date + ' ' + time;
    }

    enum class Meaning { Number, Date, Time };

    Meaning meaningOf(int format) const {
        // Must come before the dates, whose range includes 18 to 21.
        if ((format >= 18 && format <= 21) || (format >= 45 && format <= 47)) return Meaning::Time;
        if (format >= 14 && format <= 22) return Meaning::Date;
        // "_D" is a gap as wide as that letter, "*D" fills the cell with it. "[H]" goes beyond 24 hours.
        static const QRegularExpression others(R"("[^"]*"|\[[^\]]*[^\]HMS][^\]]*\]|[\\_*].|[^DMYHS])");
        // Leaves only the letters of date and time: "yyyy-mm-dd" gives YYYYMMDD, "[h]:mm" gives
        // HMM, and "[Red]0.00" gives nothing and so means a number.
        const QString parts = formats.value(format).toUpper().remove(others);
        if (parts.isEmpty()) return Meaning::Number;
        // M is month or minute: alone it counts as month, beside H or S as minute.
        static const QRegularExpression dateParts("[DY]|^M+$");
        return parts.contains(dateParts) ? Meaning::Date : Meaning::Time;
    }

    const QByteArray &stream;
    bool wideTexts = true;
    QDate firstDay{1899, 12, 30};
    QHash<int, QString> formats;
    QList<int> cellFormats;
    QStringList texts;
    qsizetype sheet = -1;
    QList<Workbook::Cell> cells;
};

} // namespace

Workbook openWorkbook(const QByteArray &bytes) {
    // Many simple programs write a worksheet alone.
    const bool bare = numberAt<quint16>(bytes, 0) == StartOfStream;
    const QByteArray stream = bare ? bytes : streamOf(bytes, {"Workbook", "Book"});
    return WorkbookReader(stream).read();
}

// Each cell of the first row from the first data column on must be a type, and there must be at
// least one. Cells count from 0, the sheet's columns from 1.
bool Workbook::startsWithTypes() const {
    bool found = false;
    for (const Cell &cell : cells) {
        if (cell.row != 0 || cell.column < firstDataColumn - 1) continue;
        if (!columnTypes().contains(cell.text)) return false;
        found = true;
    }
    return found;
}

Sheet readWorkbook(const Workbook &workbook, TableStart start) {
    int rows = 0, columns = 0;
    for (const Workbook::Cell &cell : workbook.cells) {
        rows = std::max(rows, cell.row + 1);
        columns = std::max(columns, cell.column + 1);
    }
    Sheet sheet;
    // Takes numbers of data rows and columns: the last cell lands in row start.row + rows - 1, and
    // the rows ahead of firstDataRow don't count.
    makeRoom(sheet, start.row + rows - firstDataRow, start.column + columns - firstDataColumn);
    for (const Workbook::Cell &cell : workbook.cells)
        sheet.setCell(start.row + cell.row, start.column + cell.column, cell.text);
    return sheet;
}
