#include "formats/delimited.h"

#include "formats/reading.h"

#include <algorithm>
#include <optional>

// ---- Lines and cells ----

static bool isLineEnd(QChar c) { return c == u'\n' || c == u'\r'; }
static bool isBlank(QChar c) { return c == u' ' || c == u'\t'; }

static bool endsCell(QChar c, Delimiter delimiter) {
    if (delimiter == Delimiter::Whitespace) return isBlank(c) || isLineEnd(c);
    return c == (delimiter == Delimiter::Tab ? u'\t' : u',') || isLineEnd(c);
}

// A quote that stands alone repeats what stands above it. But where commas separate the cells, programs that
// write a text beginning with one put it in quotes.
static bool areDittoMarks(QStringView between, Delimiter delimiter) {
    if (between.isEmpty() || !endsCell(between.front(), delimiter)) return false;
    const QStringView text = between.trimmed();
    return delimiter != Delimiter::Comma || text.isEmpty() || (text.size() > 1 && text.endsWith(u','));
}

namespace {

struct Quotes {
    qsizetype closing;
    QChar escape; // stands before a quote that is text
};

} // namespace

// The quotes around the cell that begins at `start`: nothing unless it begins and ends with one.
static std::optional<Quotes> quotesAround(QStringView text, qsizetype start, Delimiter delimiter) {
    if (start == text.size() || text[start] != u'"') return std::nullopt;
    for (const QChar escape : {u'\\', u'"'}) { // R's write.table, and all others
        qsizetype closing = start + 1;
        for (; closing < text.size(); ++closing) {
            const bool escapes = text[closing] == escape && text.sliced(closing + 1).startsWith(u'"');
            if (escapes)
                ++closing;
            else if (text[closing] == u'"')
                break;
        }
        if (closing >= text.size()) continue;
        qsizetype next = closing + 1;
        while (next < text.size() && isBlank(text[next]) && !endsCell(text[next], delimiter)) ++next;
        if ((next == text.size() || endsCell(text[next], delimiter))
            && !areDittoMarks(text.sliced(start + 1, closing - start - 1), delimiter))
            return Quotes{closing, escape};
    }
    return std::nullopt;
}

static qsizetype endOfCell(QStringView text, qsizetype start, Delimiter delimiter) {
    if (const auto quotes = quotesAround(text, start, delimiter)) start = quotes->closing + 1;
    const auto ends = [delimiter](QChar c) { return endsCell(c, delimiter); };
    return std::find_if(text.begin() + start, text.end(), ends) - text.begin();
}

// A quoted cell may hold line breaks.
static QList<QStringView> tableLines(QStringView text, Delimiter delimiter) {
    QList<QStringView> lines;
    for (qsizetype start = 0; start < text.size();) {
        qsizetype end = endOfCell(text, start, delimiter);
        while (end < text.size() && !isLineEnd(text[end])) end = endOfCell(text, end + 1, delimiter);
        lines.append(text.sliced(start, end - start));
        start = end + (text.sliced(end).startsWith(u"\r\n") ? 2 : 1);
    }
    return lines;
}

// A separator at the end of the line has an empty cell behind it.
static QList<QStringView> allCells(QStringView line, Delimiter delimiter) {
    QList<QStringView> cells;
    for (qsizetype start = 0; start <= line.size(); start += cells.last().size() + 1) {
        if (delimiter == Delimiter::Whitespace) {
            while (start < line.size() && isBlank(line[start])) ++start;
            if (start == line.size()) break;
        }
        cells.append(line.sliced(start, endOfCell(line, start, delimiter) - start));
    }
    return cells;
}

static QString cellText(QStringView cell, Delimiter delimiter) {
    if (const auto quotes = quotesAround(cell, 0, delimiter))
        return cell.sliced(1, quotes->closing - 1)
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

static Block blockOf(const QList<QStringView> &data, Delimiter delimiter) {
    Block block;
    for (const QStringView line : data) {
        const QList<QStringView> cells = allCells(line, delimiter);
        if (block.width == 0) block.width = block.spare = cells.size();
        if (cells.size() != block.width) return {};
        block.spare = std::min(block.spare, emptyAtEnd(cells));
        block.startsQuoted = block.startsQuoted && quotesAround(cells.first(), 0, delimiter);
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

static bool areAboveData(const QList<QStringView> &headings, const Block &data, int rowAttributes,
                         Delimiter delimiter) {
    if (!mayBeginAboveData(headings, data, rowAttributes))
        return beginsAboveData(headings, data, rowAttributes);
    const auto isQuoted = [&](QStringView cell) { return quotesAround(cell, 0, delimiter).has_value(); };
    return data.startsQuoted && std::ranges::all_of(headings, isQuoted); // as R writes names
}

// ---- The table ----

// Whether the cells of a line fit into `room` columns. Empty ones may be left out at its end, but where
// blanks separate the cells, a missing one has moved the others.
static bool fits(const QList<QStringView> &cells, qsizetype room, Delimiter delimiter) {
    if (cells.size() < room) return delimiter != Delimiter::Whitespace || cells.isEmpty();
    return std::all_of(cells.begin() + room, cells.end(),
                       [&](QStringView cell) { return isEmpty(cellText(cell, delimiter)); });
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
    const QList<QStringView> lines = tableLines(text, delimiter);
    Sheet sheet = makeSheet(std::max<qint64>(lines.size() + start.row - firstDataRow, 1), 26);
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        sheet.setCell(nameRow, column, columnNumber(column));

    QList<QStringView> data = lines.mid(firstDataRow - start.row);
    data.removeIf(isEmpty);
    const Block block = blockOf(data, delimiter);
    const int rowAttributes = firstDataColumn - start.column;
    QStringView model, uneven; // the line that tells the number of cells, and the first that has another
    qsizetype end = 0;         // the column behind the model's cells
    for (int i = 0; i < lines.size(); ++i) {
        const int row = start.row + i;
        QList<QStringView> cells = allCells(lines[i], delimiter);
        const bool isHeading = row < firstDataRow && !cells.isEmpty();
        const int column = isHeading && areAboveData(cells, block, rowAttributes, delimiter) ? firstDataColumn
                                                                                             : start.column;
        if (isHeading && row == nameRow && mayBeginAboveData(cells, block, rowAttributes))
            notices.append({Notice::Kind::Warning,
                            "The names of the columns are one fewer than the cells below them, which all end "
                            "empty. If they stand one column too far left, put a separator before the first "
                            "in the file; if too far right, one behind the last."});
        if (row == nameRow || (model.isNull() && delimiter == Delimiter::Whitespace && row > nameRow)) {
            model = lines[i];
            end = column + cells.size();
        } else if (row > nameRow && !model.isNull() && uneven.isNull()
                   && !fits(cells, end - start.column, delimiter)) {
            uneven = lines[i];
        }
        if (!cells.isEmpty() && cells.last().isEmpty())
            cells.removeLast(); // a delimiter ends the last cell, too
        makeRoom(sheet, 0, column + cells.size() - firstDataColumn, columnNumber);
        for (int k = 0; k < cells.size(); ++k) sheet.setCell(row, column + k, cellText(cells[k], delimiter));
    }
    if (!uneven.isNull()) notices.append(unevenLines(text, model, uneven));
    return sheet;
}
