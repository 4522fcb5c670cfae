#include "formats/delimited.h"

#include "document/numbertext.h"
#include "formats/reading.h"

#include <QRegularExpression>

#include <algorithm>
#include <optional>

// ---- Lines and cells ----

static bool isLineEnd(QChar c) { return c == u'\n' || c == u'\r'; }
static bool isBlank(QChar c) { return c == u' ' || c == u'\t'; }

static bool endsCell(QChar c, Delimiter delimiter) {
    if (delimiter == Delimiter::Whitespace) return isBlank(c) || isLineEnd(c);
    return c == (delimiter == Delimiter::Tab ? u'\t' : u',') || isLineEnd(c);
}

bool hasDelimiter(QStringView text, Delimiter delimiter) {
    return std::ranges::any_of(text, [=](QChar c) { return endsCell(c, delimiter) && !isLineEnd(c); });
}

namespace {

struct Rules {
    Delimiter delimiter;
    bool dittoMarks = true; // a quote that stands alone repeats what stands above it
};

struct Quotes {
    qsizetype opening, closing;
    QChar escape; // stands before a quote that is text
};

} // namespace

// Where commas separate the cells, programs that write a text beginning with one put it in quotes. With
// blanks on both sides of the commas, there are some on both sides of a ditto mark.
static bool areDittoMarks(QStringView between, bool afterBlank, bool amongBlanks, const Rules &rules) {
    if (!rules.dittoMarks || between.isEmpty()) return false;
    const QStringView text = between.trimmed();
    const bool commas = rules.delimiter == Delimiter::Comma;
    if (commas && amongBlanks && isBlank(between.front()) && text.startsWith(u','))
        return text.endsWith(u',') || isLineEnd(between.back());
    if (!endsCell(between.front(), rules.delimiter)) return false;
    return !commas || text.isEmpty() || (text.endsWith(u',') && (afterBlank ? between : text).size() > 1);
}

// The quotes around the cell that begins at `start`: nothing unless it begins and ends with one. Some
// programs put a blank behind each comma. A quote there that isn't closed on its line is text.
static std::optional<Quotes> quotesAround(QStringView text, qsizetype start, const Rules &rules) {
    qsizetype opening = start;
    if (rules.delimiter == Delimiter::Comma)
        while (opening < text.size() && isBlank(text[opening])) ++opening;
    const bool afterBlank = opening > start;
    const auto isSpace = [text](qsizetype at) { return at < 0 || at == text.size() || text[at].isSpace(); };
    if (opening == text.size() || text[opening] != u'"') return std::nullopt;
    for (const QChar escape : {u'\\', u'"'}) { // R's write.table, and all others
        qsizetype closing = opening + 1;
        for (; closing < text.size(); ++closing) {
            const bool escapes = text[closing] == escape && text.sliced(closing + 1).startsWith(u'"');
            if (escapes)
                ++closing;
            else if (text[closing] == u'"')
                break;
        }
        if (closing >= text.size()) continue;
        const QStringView between = text.sliced(opening + 1, closing - opening - 1);
        if (afterBlank && std::ranges::any_of(between, isLineEnd)) continue;
        qsizetype next = closing + 1;
        while (next < text.size() && isBlank(text[next]) && !endsCell(text[next], rules.delimiter)) ++next;
        if ((next == text.size() || endsCell(text[next], rules.delimiter))
            && !areDittoMarks(between, afterBlank, isSpace(opening - 1) && isSpace(closing + 1), rules))
            return Quotes{opening, closing, escape};
    }
    return std::nullopt;
}

static qsizetype endOfCell(QStringView text, qsizetype start, const Rules &rules) {
    if (const auto quotes = quotesAround(text, start, rules)) start = quotes->closing + 1;
    const auto ends = [&](QChar c) { return endsCell(c, rules.delimiter); };
    return std::find_if(text.begin() + start, text.end(), ends) - text.begin();
}

// A quoted cell may hold line breaks.
static QList<QStringView> tableLines(QStringView text, const Rules &rules) {
    QList<QStringView> lines;
    for (qsizetype start = 0; start < text.size();) {
        qsizetype end = endOfCell(text, start, rules);
        while (end < text.size() && !isLineEnd(text[end])) end = endOfCell(text, end + 1, rules);
        lines.append(text.sliced(start, end - start));
        start = end + (text.sliced(end).startsWith(u"\r\n") ? 2 : 1);
    }
    return lines;
}

// A separator at the end of the line has an empty cell behind it.
static QList<QStringView> allCells(QStringView line, const Rules &rules) {
    QList<QStringView> cells;
    for (qsizetype start = 0; start <= line.size(); start += cells.last().size() + 1) {
        if (rules.delimiter == Delimiter::Whitespace) {
            while (start < line.size() && isBlank(line[start])) ++start;
            if (start == line.size()) break;
        }
        cells.append(line.sliced(start, endOfCell(line, start, rules) - start));
    }
    return cells;
}

static QString cellText(QStringView cell, const Rules &rules) {
    if (const auto quotes = quotesAround(cell, 0, {rules.delimiter, false}))
        return cell.sliced(quotes->opening + 1, quotes->closing - quotes->opening - 1)
            .toString()
            .replace(quotes->escape + QString(u'"'), "\"")
            .replace("\r\n", " ");
    while (cell.endsWith(u' ') || cell.endsWith(u'\t')) cell.chop(1);
    return cell.toString();
}

// ---- The line of names ----

static bool isEmpty(QStringView cell) { return cell.trimmed().isEmpty(); }

static qsizetype emptyAtEnd(const QList<QStringView> &cells) {
    return std::find_if_not(cells.rbegin(), cells.rend(), isEmpty) - cells.rbegin();
}

namespace {

// The lines of data, if all have as many cells.
struct Block {
    qsizetype width = 0; // 0: they differ
    qsizetype spare = 0; // cells at the end that are empty in all lines
    bool startsQuoted = true;
};

} // namespace

static Block blockOf(const QList<QStringView> &data, const Rules &rules) {
    Block block;
    for (const QStringView line : data) {
        const QList<QStringView> cells = allCells(line, rules);
        if (block.width == 0) block.width = block.spare = cells.size();
        if (cells.size() != block.width) return {};
        block.spare = std::min(block.spare, emptyAtEnd(cells));
        block.startsQuoted = block.startsQuoted && quotesAround(cells.first(), 0, rules);
    }
    return block;
}

// R and others leave out the cells above the names of the rows, and where blanks separate the cells they
// can't be told. Then the line is shorter than all lines of data, apart from separators that all of those end
// in.
static bool beginsAboveData(const QList<QStringView> &headings, const Block &data, int rowAttributes) {
    return data.width >= headings.size() + rowAttributes
        && headings.size() - std::min(data.spare, emptyAtEnd(headings)) + rowAttributes
               == data.width - data.spare;
}

// Either the lines of data end in a separator, or in a column that is empty.
static bool mayBeginAboveData(const QList<QStringView> &headings, const Block &data, int rowAttributes) {
    return rowAttributes > 0 && data.spare > 0 && headings.size() + rowAttributes == data.width
        && !isEmpty(headings.first()) && !isEmpty(headings.last());
}

static bool areQuoted(const QList<QStringView> &headings, const Rules &rules) { // as R writes names
    return std::ranges::all_of(headings,
                               [&](QStringView cell) { return quotesAround(cell, 0, rules).has_value(); });
}

static bool areAboveData(const QList<QStringView> &headings, const Block &data, int rowAttributes,
                         const Rules &rules) {
    if (!mayBeginAboveData(headings, data, rowAttributes))
        return beginsAboveData(headings, data, rowAttributes);
    return data.startsQuoted && areQuoted(headings, rules);
}

// R also puts texts such as " 93" in quotes.
static Rules rulesFor(QStringView text, Delimiter delimiter, TableStart start) {
    if (delimiter != Delimiter::Whitespace || start.row > nameRow) return {delimiter};
    const Rules quoted{delimiter, false};
    const QList<QStringView> names = allCells(splitLines(text).value(nameRow - start.row), quoted);
    return {delimiter, names.isEmpty() || !areQuoted(names, quoted)};
}

// ---- The likely separator ----

// Whether the commas belong to one column: to its heading, or to decimals as the user's desktop writes them.
static bool isOneColumn(QStringView heading, const QList<QStringView> &data) {
    static const QRegularExpression decimal("^\\s*[+\\x{2212}-]?\\d+,\\d+([eE][+-]?\\d+)?\\s*$");
    const auto hasComma = [](QStringView line) { return line.contains(u','); };
    const auto isWhole = [&, decimals = decimalSeparator() == u','](QStringView line) {
        return !hasComma(line) || (decimals && decimal.match(line.toString()).hasMatch());
    };
    if (data.isEmpty() || !std::ranges::all_of(data, isWhole)) return false;
    if (isWhole(heading) || std::ranges::none_of(data, hasComma)) return true;
    const QList<QStringView> names = allCells(heading, {Delimiter::Comma});
    return names.size() != 2 || names.last().startsWith(u' '); // else they stand above two columns
}

Delimiter delimiterOf(QStringView text) {
    if (hasDelimiter(text, Delimiter::Tab)) return Delimiter::Tab;
    QList<QStringView> data = splitLines(text);
    const QStringView first = data.isEmpty() ? QStringView() : data.takeFirst();
    if (!first.contains(u',')) return Delimiter::Tab;
    data.removeIf(isEmpty);
    const auto hasSemicolon = [](QStringView line) { return line.contains(u';'); };
    if (hasSemicolon(first) && 2 * std::ranges::count_if(data, hasSemicolon) >= data.size())
        return Delimiter::Tab; // beside so many semicolons the commas are decimal ones
    return isOneColumn(first, data) ? Delimiter::Tab : Delimiter::Comma;
}

// ---- The table ----

// Whether the cells of a line fit into `room` columns. Empty ones may be left out at its end, but where
// blanks separate the cells, a missing one has moved the others.
static bool fits(const QList<QStringView> &cells, qsizetype room, const Rules &rules) {
    if (cells.size() < room) return rules.delimiter != Delimiter::Whitespace || cells.isEmpty();
    return std::all_of(cells.begin() + room, cells.end(),
                       [&](QStringView cell) { return isEmpty(cellText(cell, rules)); });
}

// The first line with as many cells as most lines have; null when they differ.
static QStringView usualLine(const QList<QStringView> &lines, const Rules &rules) {
    QList<qsizetype> widths;
    for (const QStringView line : lines) widths.append(allCells(line, rules).size());
    QList<qsizetype> sorted = widths;
    std::ranges::sort(sorted);
    const qsizetype usual = sorted.value(sorted.size() / 2);
    return 2 * widths.count(usual) > widths.size() ? lines[widths.indexOf(usual)] : QStringView();
}

static Notice unevenLines(QStringView text, QStringView model, QStringView first) {
    constexpr qsizetype shown = 80;
    const auto number = [text](QStringView line) {
        return QString::number(splitLines(text.first(line.begin() - text.begin())).size() + 1);
    };
    return {Notice::Kind::Warning, "Not all lines have as many cells as line " + number(model)
                                       + ", so values may stand in the wrong columns. The first is line "
                                       + number(first) + ": " + first.left(shown).toString()};
}

Sheet readDelimited(QStringView text, Delimiter delimiter, TableStart start, Notices &notices) {
    const Rules rules = rulesFor(text, delimiter, start);
    const QList<QStringView> lines = tableLines(text, rules);
    Sheet sheet = makeSheet(std::max<qint64>(lines.size() + start.row - firstDataRow, 1));
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, columnNumber(column));

    QList<QStringView> data = lines.mid(firstDataRow - start.row);
    data.removeIf(isEmpty);
    const Block block = blockOf(data, rules);
    const int rowAttributes = firstDataColumn - start.column;
    QStringView model, uneven; // the line that tells the number of cells, and the first that has another
    qsizetype end = 0;         // the column behind the model's cells
    if (start.row > nameRow && delimiter != Delimiter::Whitespace) {
        model = usualLine(data, rules);
        end = start.column + allCells(model, rules).size();
    }
    for (int i = 0; i < lines.size(); ++i) {
        const int row = start.row + i;
        QList<QStringView> cells = allCells(lines[i], rules);
        const bool isHeading = row < firstDataRow && !cells.isEmpty();
        const int column =
            isHeading && areAboveData(cells, block, rowAttributes, rules) ? firstDataColumn : start.column;
        if (isHeading && row == nameRow && mayBeginAboveData(cells, block, rowAttributes))
            notices.append({Notice::Kind::Warning,
                            "The names of the columns are one fewer than the cells below them, which all end "
                            "empty. If they stand one column too far left, put a separator before the first "
                            "in the file; if too far right, one behind the last."});
        if (row == nameRow || (model.isNull() && delimiter == Delimiter::Whitespace && row > nameRow)) {
            model = lines[i];
            end = column + cells.size();
        } else if (row > nameRow && !model.isNull() && uneven.isNull()
                   && !fits(cells, end - start.column, rules)) {
            uneven = lines[i];
        }
        if (!cells.isEmpty() && cells.last().isEmpty())
            cells.removeLast(); // a delimiter ends the last cell, too
        makeRoom(sheet, 0, column + cells.size() - firstDataColumn, columnNumber);
        for (int k = 0; k < cells.size(); ++k) sheet.setCell(row, column + k, cellText(cells[k], rules));
    }
    if (!uneven.isNull()) notices.append(unevenLines(text, model, uneven));
    return sheet;
}
