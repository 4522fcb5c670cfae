#include "formats/opening.h"

#include "document/numbertext.h"
#include "document/readfile.h"
#include "document/refusals.h"
#include "document/thousands.h"
#include "document/wording.h"
#include "formats/arlequin.h"
#include "formats/datum.h"
#include "formats/fasta.h"
#include "formats/native.h"
#include "formats/nexus.h"
#include "formats/ntsys.h"
#include "formats/oldnative.h"
#include "formats/phylip.h"
#include "formats/rasc.h"
#include "formats/reading.h"
#include "formats/tps.h"
#include "formats/workbook.h"

#include <QFileInfo>
#include <QRegularExpression>
#include <QSet>
#include <QStringConverter>

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>

static const char *const couldNotOpen = "Could not open file";
static const char *const noData = "No data were found in the file";

static std::optional<QByteArray> readBytes(const QString &path) {
    if (QFileInfo(path).size() > largestFile) throw Unreadable{"The file is too large"};
    auto bytes = readFile(path);
    if (bytes && bytes->startsWith("PK\3\4")) // a ZIP archive
        throw Unreadable{QString(couldNotOpen) + ". Save newer workbooks (.xlsx) as .xls or as text first"};
    return bytes;
}

static std::optional<QString> readText(const QString &path) {
    const auto bytes = readBytes(path);
    return bytes ? std::optional(decodeText(*bytes)) : std::nullopt;
}

static void expectText(QStringView text) {
    while (text.endsWith(u'\0')) text.chop(1); // old programs fill the last block
    if (text.contains(u'\0')) throw Unreadable{couldNotOpen};
}

// What the user should know when the names of the rows, as the first column is usually read, look like data.
// Where only that column has no name of its own, it was meant for names.
static void checkRowNames(const Sheet &sheet, TableStart start, Notices &notices) {
    if (start.column != rowNameColumn) return;
    const int last = sheet.used().row;
    const QString heading = start.row > nameRow ? QString() : sheet.cell(nameRow, rowNameColumn);
    const int headings = heading == defaultRowName(firstDataRow) ? 1 : 0; // the first line may be a row, too
    QSet<QString> names;
    bool repeat = false, areNumbers = true, areInOrder = true;
    for (int row = firstDataRow; row <= last; ++row) {
        const QString &name = sheet.rowName(row);
        if (name.isEmpty()) continue;
        repeat = repeat || names.contains(name);
        names.insert(name);
        areNumbers = areNumbers && readNumber(name);
        areInOrder = areInOrder && name == defaultRowName(row + headings);
    }
    const bool isMeant = heading.isEmpty() && start.row <= nameRow;
    if (!repeat && (!areNumbers || areInOrder || isMeant)) return;
    notices.append(
        {Notice::Kind::Information, (heading.isEmpty() ? "The first column" : heading)
                                        + " became the names of the rows; for data or groups, import with "
                                          "\"Only data cells\" under \"Rows contain\""});
}

// Likewise when the names of the columns do. Numbered plots are meant, and numbers in order, such as depths,
// but none twice and none in the corner, nor texts that all stand again below. Where the rows have no names,
// a first number is data if texts follow it, or nothing at all.
static void checkColumnNames(const Sheet &sheet, TableStart start, Notices &notices) {
    if (start.row != nameRow) return;
    const int first = std::max(start.column, rowNameColumn), last = sheet.used().column;
    QList<double> numbers;
    int texts = 0, textsBelow = 0;
    for (int column = first; column <= last; ++column) {
        const QString name = sheet.cell(nameRow, column).trimmed();
        const auto &cells = sheet.column(column);
        if (const auto number = readNumber(name)) {
            numbers.append(*number);
        } else if (!name.isEmpty()) {
            ++texts;
            textsBelow += std::find(cells.begin() + firstDataRow - 1, cells.end(), name) != cells.end();
        }
    }
    const bool repeat = QSet<double>(numbers.begin(), numbers.end()).size() < numbers.size();
    const bool areAll = first == firstDataColumn && last > first && numbers.size() == last - first + 1;
    const bool isInCorner = readNumber(sheet.cell(nameRow, first).trimmed()) && !areAll;
    const bool areWhole = std::ranges::all_of(numbers, [](double x) { return x == std::trunc(x); });
    const bool areInOrder =
        numbers.size() > 2 // two fall or rise by chance
        && (std::ranges::is_sorted(numbers) || std::ranges::is_sorted(numbers, std::greater()));
    if ((texts > 0 && textsBelow == texts) || repeat || isInCorner || (!areWhole && !areInOrder))
        notices.append({Notice::Kind::Information,
                        "The first line became the names of the columns; if it holds data, import with "
                        "\"Only data cells\" under \"Columns contain\""});
}

static bool isInNines(double number) {
    static const QRegularExpression nines("^-99+(\\.9+|\\.25)?$"); // -999.25: well logs
    return number <= -99 && nines.match(generalNumber(number, 15, 1, Separator::Point)).hasMatch();
}

// How a column writes that a value is missing: in nines, as other programs do, far below all other numbers.
static QStringList missingCodes(const Sheet &sheet, int column) {
    QStringList codes;
    std::map<double, QStringList, std::greater<>> inNines; // as they are written
    bool hasOthers = false;
    double least = 0; // of the others
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        const QString &cell = sheet.cell(row, column);
        if (hasOthers && !cell.isEmpty() && cell.front().isDigit()) continue;
        const QString text = cell.trimmed();
        const auto number = readNumber(text);
        if (!number) continue;
        if (isInNines(*number)) {
            QStringList &written = inNines[*number];
            if (!written.contains(text)) written.append(text);
        } else {
            hasOthers = true;
            least = std::min(least, *number);
        }
    }
    for (const auto &[number, written] : inNines) {
        const double farBelow = number == -99 ? 20 : 2; // it may be a percentage
        if (hasOthers && number < farBelow * least)
            codes += written;
        else
            least = std::min(least, number);
    }
    return codes;
}

static void checkMissingCodes(const Sheet &sheet, Notices &notices) {
    QStringList codes, names;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        const QStringList found = sheet.isNumeric(column) ? missingCodes(sheet, column) : QStringList();
        if (!found.isEmpty()) names.append(nameOrPlace(sheet, column));
        codes += found;
    }
    codes.removeDuplicates();
    if (names.isEmpty()) return;
    const QString columns = (names.size() == 1 ? "column " : "the columns ") + listed(names);
    notices.append(
        {Notice::Kind::Warning, "The lowest numbers in " + columns + " are " + listed(codes)
                                    + ". If they stand for unknown values, select the cells and replace "
                                    + listed(codes) + " by \"?\", with \"Match whole cells only\""});
}

namespace {

struct Source {
    const QString &path;
    const QByteArray &bytes;
    TableStart workbookStart;
    mutable std::optional<QString> decoded = std::nullopt; // once a reader asks for it

    const QString &text() const {
        if (!decoded) decoded = decodeText(bytes);
        return *decoded;
    }

    QString extension() const { // with its dot
        const qsizetype dot = path.lastIndexOf(u'.');
        return dot > path.lastIndexOf(u'/') ? path.mid(dot) : QString();
    }

    // The text of the file that has the same name but for its extension.
    std::optional<QString> sibling(const QString &suffix) const {
        const QString base = path.chopped(extension().size());
        const auto text = readText(base + suffix);
        return text ? text : readText(base + suffix.toUpper());
    }
};

struct Reader {
    bool (*accepts)(const Source &source);
    void (*read)(const Source &source, DocumentState &state, Notices &notices);
};

template <auto is> bool text(const Source &source) { return is(source.text()); }

template <auto readSheet> void sheet(const Source &source, DocumentState &state, Notices &notices) {
    if constexpr (std::is_invocable_v<decltype(readSheet), QStringView, Notices &>)
        state.sheet = readSheet(source.text(), notices);
    else
        state.sheet = readSheet(source.text());
}

void workbook(const Source &source, DocumentState &state, Notices &notices) {
    const Workbook workbook = openWorkbook(source.bytes);
    state.sheet = readWorkbook(workbook, source.workbookStart);
    checkRowNames(state.sheet, source.workbookStart, notices);
    checkColumnNames(state.sheet, source.workbookStart, notices);
    if (!workbook.isWhole)
        notices.append({Notice::Kind::Warning, "The worksheet has no end: rows may be missing"});
}

void datum(const Source &source, DocumentState &state, Notices &notices) {
    sheet<readDatum>(source, state, notices);
    const auto dictionary = source.sibling(".dct");
    state.dictionary = readDatumDictionary(dictionary.value_or(QString()));
    if (dictionary) notices.append({Notice::Kind::Information, "Dictionary file found and included"});
}

void rasc(const Source &source, DocumentState &state, Notices &notices) {
    const auto dictionary = source.sibling(".dic"), depths = source.sibling(".dep");
    if (!dictionary || !depths) throw Refused{};
    state.sheet = readRasc(source.text(), *dictionary, *depths, notices);
}

void native(const Source &source, DocumentState &state, Notices &notices) {
    state = readNative(source.bytes, state, notices);
}

bool isWorkbookName(const QString &path) { return path.endsWith(QLatin1String(".xls"), Qt::CaseInsensitive); }

// Instruments and web sites give this name to tables of text, too.
bool isWorkbook(const QString &path, const QByteArray &bytes) {
    return isWorkbookName(path) && bytes.contains('\0') && !QStringConverter::encodingForData(bytes);
}

// The first that accepts a file reads it.
const Reader readers[] = {
    {[](const Source &source) { return isWorkbook(source.path, source.bytes); }, workbook},
    {[](const Source &source) { return source.extension().toUpper() == ".NTS"; }, sheet<readNtsys>},
    {[](const Source &source) { return source.extension().toUpper() == ".PHY"; }, sheet<readPhylip>},
    {[](const Source &source) { return isNative(source.bytes); }, native}, // whatever its columns are called
    {text<isNexus>, sheet<readNexus>},
    {text<isTps>, sheet<readTps>},
    {text<isDatum>, datum},
    {text<isRasc>, rasc},
    {text<isFasta>, sheet<readFasta>},
    {text<isArlequin>, sheet<readArlequin>},
    {text<isOldNative>, sheet<readOldNative>},
};

void finish(OpenedFile &opened, const QString &path, bool native) {
    DocumentState &state = opened.state;
    fixgrid(state.sheet);
    if (state.sheet.used().row < firstDataRow) opened.notices.append({Notice::Kind::Warning, noData});
    checkMissingCodes(state.sheet, opened.notices);
    const QFileInfo file(path);
    state.identity = std::make_shared<DocumentIdentity>(
        DocumentIdentity{path, file.fileName(), native, file.lastModified()});
}

} // namespace

std::optional<bool> workbookStartsWithTypes(const QString &path) {
    if (!isWorkbookName(path)) return std::nullopt;
    const auto bytes = readBytes(path);
    if (!bytes) throw Unreadable{couldNotOpen};
    if (!isWorkbook(path, *bytes)) return std::nullopt;
    return openWorkbook(*bytes).startsWithTypes();
}

OpenedFile openFile(const QString &path, const DocumentState &open, TableStart workbookStart) {
    const auto bytes = readBytes(path);
    if (!bytes) throw Unreadable{couldNotOpen};
    const Source source{path, *bytes, workbookStart};
    for (const Reader &reader : readers) {
        if (!reader.accepts(source)) continue;
        OpenedFile file{blankAfter(open), {}};
        reader.read(source, file.state, file.notices);
        finish(file, path, reader.read == native);
        return file;
    }
    expectText(source.text());
    throw Refused{};
}

Delimiter likelyDelimiter(const QString &path) { return delimiterOf(readText(path).value_or(QString())); }

// Whether lines that nothing parts are the names of the rows: neither data, which repeat, nor a table with
// another separator. Below one word a number belongs to the name where the text before it repeats ("Site 1"),
// unless that is a table's title: its heading has no number, and as many words as the lines below.
static bool areOnlyNames(QStringView content, TableStart start) {
    static const QRegularExpression separators("[\\s,\"]");
    static const QRegularExpression inTaxa(
        "(?<=[\\pL.]), \\d{4}\\b|\\bsp\\.? \\d+"); // Linnaeus, 1758; Acer sp. 2
    QList<QStringView> lines = splitLines(content);
    lines.removeIf([](QStringView line) { return line.trimmed().isEmpty(); });
    const int headings = firstDataRow - start.row;
    if (start.column != rowNameColumn || lines.size() <= headings) return false;
    if (lines.first().contains(u',') || content.contains(u';')) return false;
    const auto wordsOf = [](QStringView line) {
        return line.toString().remove(inTaxa).split(separators, Qt::SkipEmptyParts);
    };
    const auto numbersIn = [](const QStringList &words) {
        return std::ranges::count_if(
            words, [](const QString &word) { return word == "NA" || readNumber(word).has_value(); });
    };
    const QList<QStringView> names = lines.sliced(headings);
    if (QSet<QStringView>(names.begin(), names.end()).size() < names.size()) return false;
    const QStringList first = wordsOf(names.first());
    const bool mayBeHeading = names.size() > 1 && numbersIn(first) == 0;
    const bool isHeading = mayBeHeading && std::ranges::all_of(names, [&](QStringView name) {
                               return wordsOf(name).size() == first.size();
                           });
    const bool mayEndInNumber = headings > 0 && wordsOf(lines[headings - 1]).size() == 1 && !isHeading;
    QSet<QStringList> texts;
    bool haveValues = true;
    for (const QStringView name : names.sliced(mayBeHeading ? 1 : 0)) {
        const QStringList words = wordsOf(name), text = words.mid(0, words.size() - 1);
        const auto numbers = numbersIn(words);
        if (numbers > (mayEndInNumber && words.size() > 1 ? 1 : 0)) return false;
        haveValues = haveValues && numbers > 0 && !texts.contains(text);
        texts.insert(text);
    }
    return !haveValues;
}

static QString otherLayout(QStringView content) {
    if (content.contains(u';') && delimiterOf(content) != Delimiter::Comma)
        return "Semicolons are not read as separators: save such a table with tabs";
    const bool startsWithNumber = readNumber(splitLines(content.trimmed()).first().trimmed()).has_value();
    return "Try another separator or, for a single column, \"Only data cells\" under \"Rows contain\""
         + QString(startsWithNumber ? " and \"Columns contain\"" : "");
}

OpenedFile importFile(const QString &path, const DocumentState &open, Delimiter delimiter, TableStart start) {
    const auto content = readText(path);
    if (!content) throw Unreadable{couldNotOpen};
    expectText(*content);
    OpenedFile file{blankAfter(open), {}};
    file.state.sheet = readDelimited(*content, delimiter, start, file.notices);
    const bool hasData = file.state.sheet.used().row >= firstDataRow;
    if (!hasData && !hasDelimiter(*content, delimiter) && !content->trimmed().isEmpty()
        && !areOnlyNames(*content, start))
        throw Unreadable{QString(noData) + ". " + otherLayout(*content)};
    checkRowNames(file.state.sheet, start, file.notices);
    checkColumnNames(file.state.sheet, start, file.notices);
    const QString thousands = thousandsWarning(file.state.sheet);
    if (!thousands.isEmpty()) file.notices.append({Notice::Kind::Warning, thousands});
    finish(file, path, false);
    return file;
}
