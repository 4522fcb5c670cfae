/*
 * Writes the table part of a sheet as an Excel workbook with one worksheet, inside a compound
 * file. Each record is built as a byte array, and the stream is their sum: global records, the
 * sheet's place, the shared texts, then the cells. The cells are made first, although they stand
 * last, because Texts collects the shared texts and gives out their indexes meanwhile.
 */
#include "formats/workbook.h"

#include "document/numbertext.h"
#include "document/refusals.h"
#include "formats/compoundfile.h"
#include "formats/writing.h"

#include <QDataStream>
#include <QHash>
#include <QIODevice>

#include <algorithm>

namespace {

constexpr int maximumRows = 65536, maximumColumns = 256, longestText = 32767;
// Counts the data of a record without its head of 4 bytes.
constexpr int longestRecord = 8224;

enum Record : quint16 {
    Number = 0x0203,
    LabelFromTable = 0x00FD,
    Dimensions = 0x0200,
    StartOfStream = 0x0809,
    EndOfStream = 0x000A,
    CodePage = 0x0042,
    Window = 0x003D,
    SheetWindow = 0x023E,
    Font = 0x0031,
    CellFormat = 0x00E0,
    Style = 0x0293,
    SheetPlace = 0x0085,
    TextTable = 0x00FC,
    Continue = 0x003C,
};

// Values behind each other, least significant byte first.
template <class... Values> QByteArray packed(Values... values) {
    // The type of each argument sets its width in the file, hence the casts at the calls; a plain
    // int would take 4 bytes.
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out.setByteOrder(QDataStream::LittleEndian);
    (out << ... << values);
    return bytes;
}
using u8 = quint8;
using u16 = quint16;
using u32 = quint32;

// The size field has 16 bits, so longer data must be split beforehand, as Texts::table() does.
QByteArray record(Record type, const QByteArray &data) { return packed(u16(type), u16(data.size())) + data; }

// Copies the UTF-16 units as they lie in memory, which is the order of the file on a little-endian
// machine.
QByteArray characters(QStringView text) {
    return QByteArray(reinterpret_cast<const char *>(text.utf16()), 2 * text.size());
}

// Every text of the workbook once.
class Texts {
public:
    // Adding "a", "b", "a" returns 0, 1, 0; the head of the table then states 3 uses and 2 texts.
    int add(const QString &text) {
        ++used;
        const auto known = numbers.constFind(text);
        if (known != numbers.constEnd()) return *known;
        texts.append(text);
        return numbers[text] = static_cast<int>(texts.size()) - 1;
    }

    // A text that does not fit into its record goes on in the next, behind a byte that tells its encoding.
    QByteArray table() const {
        QByteArray result, data = packed(u32(used), u32(texts.size()));
        Record type = TextTable;
        // Closes the record in hand and starts the next with the given bytes. The first is a
        // TextTable, later ones are Continue.
        const auto finish = [&](const QByteArray &next) {
            result += record(type, data);
            type = Continue;
            data = next;
        };
        for (const QString &text : texts) {
            // The 3 bytes of a text's head must not be split from each other, and 2 more leave
            // room for a first character.
            if (data.size() + 5 > longestRecord) finish({});
            data += packed(u16(text.size()), u8(1));
            QStringView rest = text;
            while (!rest.isEmpty()) {
                // Whole characters only: behind its encoding byte a continuing record takes (8224
                // - 1) / 2 = 4111 of them.
                const qsizetype fitting = std::min((longestRecord - data.size()) / 2, rest.size());
                data += characters(rest.left(fitting));
                rest = rest.mid(fitting);
                if (!rest.isEmpty()) finish(packed(u8(1)));
            }
        }
        finish({});
        return result;
    }

private:
    QStringList texts;
    QHash<QString, int> numbers;
    int used = 0;
};

QByteArray cellRecord(const Sheet &sheet, int row, int column, Texts &texts) {
    const QString &cell = sheet.cell(row, column);
    if (cell.isEmpty()) return {};
    // The file counts rows and columns from 0, the sheet from 1. 15 is the index of the one format
    // for cells that formats() writes.
    const QByteArray place = packed(u16(row - 1), u16(column - 1), u16(15));
    const bool data = row >= firstDataRow && column >= firstDataColumn;
    // Numbers outside the data area or in a column that isn't numeric stay texts, so that a row
    // named "007" keeps its zeros.
    if (const auto value = readNumber(cell.trimmed()); value && data && sheet.isNumeric(column))
        return record(Number, place + packed(*value));
    if (cell.size() > longestText)
        throw Unwritable{"The text in " + cellPlace(sheet, row, column) + " is too long for a workbook"};
    return record(LabelFromTable, place + packed(u32(texts.add(cell))));
}

QByteArray streamStart(int type) {
    return record(StartOfStream, packed(u16(0x0600), u16(type), u16(0x0DBB), u16(0x07CC), u32(0x41), u32(6)));
}

QByteArray sheetStream(const Sheet &sheet, const Sheet::Extent &extent, Texts &texts) {
    QByteArray bytes = streamStart(0x0010);
    // The file wants the index behind the last row and column; counted from 0, that equals the
    // extent counted from 1.
    bytes += record(Dimensions, packed(u32(0), u32(extent.row), u16(0), u16(extent.column), u16(0)));
    for (int row = typeRow; row <= extent.row; ++row)
        for (int column = colorColumn; column <= extent.column; ++column)
            bytes += cellRecord(sheet, row, column, texts);
    bytes += record(SheetWindow, packed(u16(0x06B6), u16(0), u16(0), u32(0x40), u16(0), u16(0), u32(0)));
    return bytes + record(EndOfStream, {});
}

// One font and one format, each as often as readers expect them.
QByteArray formats() {
    const QString name = "Arial";
    QByteArray bytes;
    for (int i = 0; i < 4; ++i)
        bytes += record(Font, packed(u16(200), u16(0), u16(0x7FFF), u16(400), u16(0), u8(0), u8(0), u8(0),
                                     u8(0), u8(name.size()), u8(1))
                                  + characters(name));
    // The first 15 formats are for styles, and only the last is for cells; cellRecord() depends on
    // this position.
    for (int i = 0; i < 16; ++i) {
        const bool cell = i == 15;
        bytes += record(CellFormat, packed(u16(0), u16(0), u16(cell ? 0x0001 : 0xFFF5), u8(0x20), u8(0),
                                           u8(0), u8(cell ? 0 : 0xF4), u32(0), u32(0), u16(0x20C0)));
    }
    return bytes + record(Style, packed(u16(0x8000), u8(0), u8(0xFF)));
}

// Its length doesn't depend on the position, so that writeWorkbook() can measure it with 0 before
// the position is known.
QByteArray sheetPlace(qsizetype position) {
    const QString name = "Sheet1";
    return record(SheetPlace, packed(u32(position), u16(0), u8(name.size()), u8(1)) + characters(name));
}

} // namespace

QByteArray writeWorkbook(const Sheet &sheet) {
    const Sheet::Extent extent = tableExtent(sheet);
    if (extent.row > maximumRows || extent.column > maximumColumns)
        throw Unwritable{"Excel files hold no more than 65,536 rows and 256 columns"};
    Texts texts;
    // Must run before texts.table(), which would otherwise be empty.
    const QByteArray cells = sheetStream(sheet, extent, texts);
    const QByteArray start = streamStart(0x0005) + record(CodePage, packed(u16(0x04B0)))
                           + record(Window, packed(u16(0), u16(0), u16(0x4000), u16(0x2000), u16(0x38),
                                                   u16(0), u16(0), u16(1), u16(600)))
                           + formats();
    const QByteArray end = texts.table() + record(EndOfStream, {});
    // The cells begin behind all global records, including the one that states this position.
    const qsizetype position = start.size() + sheetPlace(0).size() + end.size();
    return compoundFile("Workbook", start + sheetPlace(position) + end + cells);
}
