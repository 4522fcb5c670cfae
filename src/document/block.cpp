#include "document/block.h"

#include "document/numbertext.h"
#include "document/tableextent.h"

#include <QDataStream>
#include <QIODevice>
#include <QMimeData>
#include <QRegularExpression>
#include <QSet>

#include <algorithm>

namespace {

constexpr auto cellsFormat = "application/x-darv-cells"; // the block's text, in which quotes mean nothing

QList<int> selectedColumns(const Selection &selection) {
    QList<int> columns;
    for (int column = selection.left; column <= selection.right; ++column)
        if (selection.hasColumn(column)) columns.append(column);
    return columns;
}

QList<QStringView> lines(const QString &block) {
    QList<QStringView> result = QStringView(block).split(u'\n');
    for (QStringView &line : result)
        if (line.endsWith(u'\r')) line.chop(1);
    if (result.size() > 1 && result.last().isEmpty()) result.removeLast(); // the last row's own line break
    return result;
}

qsizetype widest(const QList<QStringView> &rows) { // in cells
    qsizetype width = 0;
    for (const QStringView row : rows) width = std::max(width, row.count(u'\t') + 1);
    return width;
}

bool isEven(const QString &block) { // all rows are equally wide
    const QList<QStringView> rows = lines(block);
    return std::ranges::all_of(
        rows, [tabs = rows.first().count(u'\t')](QStringView row) { return row.count(u'\t') == tabs; });
}

QString joined(const QString &block, const QRegularExpression &quoted) {
    QString result;
    qsizetype done = 0;
    for (auto matches = quoted.globalMatch(block); matches.hasNext();) {
        const QRegularExpressionMatch match = matches.next();
        QString cell = match.captured(1);
        if (!cell.contains(u'\n')) continue;
        result += QStringView(block).mid(done, match.capturedStart() - done);
        result += cell.replace("\"\"", "\"").replace("\r\n", " ").replace(u'\n', u' ');
        done = match.capturedEnd();
    }
    return done == 0 ? block : result + block.mid(done);
}

// Spreadsheets put a cell with line breaks in quotes and double those within it. Here it takes one line.
// Other quotes are inches or ditto marks, so the reading holds in which all rows are equally wide. Where that
// leaves a choice, a quote that stands alone, or before a blank and above another, is a ditto mark. Where a
// reading joins lines into one that is wider than all were, so is one before a blank and above inches.
QString withoutBrokenCells(const QString &block) {
    static const QString cell = R"re(((?:[^\t"]++|"")*+)"(?![^\t\r\n]))re";
    static const QRegularExpression likely(R"re((?<![^\t\n])"(?!\s*\n|\s[^"]*+(?<=\n)"(?!")))re" + cell);
    static const QRegularExpression possible(R"re((?<![^\t\n])"(?!\s*"(?!")))re" + cell);
    static const QRegularExpression certain(R"re((?<![^\t\n])"(?!\s*\n|\s[^"]*+(?<=[\n\d])"(?!")))re" + cell);
    if (!block.contains(u'"')) return block;
    const QString usual = joined(block, likely);
    if (isEven(usual)) return usual;
    if (isEven(block)) return block;
    const QString other = joined(block, possible);
    const auto isNoWider = [width = widest(lines(block))](const QString &text) {
        return widest(lines(text)) <= width;
    };
    if (isEven(other) && isNoWider(other)) return other;
    return isNoWider(usual) ? usual : joined(block, certain);
}

void fillIfEmpty(Sheet &sheet, int row, int column, const QString &text) {
    if (sheet.cell(row, column).isEmpty()) sheet.setCell(row, column, text);
}

void fillAttributes(Sheet &sheet, const Selection &block, const Sheet::Naming &columnNames = gridIndex) {
    for (int row = std::max(block.top, firstDataRow); row <= block.bottom; ++row) {
        fillIfEmpty(sheet, row, colorColumn, "Black");
        fillIfEmpty(sheet, row, symbolColumn, rowSymbols().first());
        fillIfEmpty(sheet, row, rowNameColumn, defaultRowName(row));
    }
    for (int column = std::max(block.left, firstDataColumn); column <= block.right; ++column) {
        fillIfEmpty(sheet, typeRow, column, columnTypes().first());
        fillIfEmpty(sheet, nameRow, column, columnNames(column));
    }
}

} // namespace

QString blockText(const Sheet &sheet, const Selection &selection) {
    const QList<int> columns = selectedColumns(selection);
    QString text;
    for (int row = selection.top; row <= selection.bottom; ++row) {
        for (const int column : columns) {
            if (column != columns.first()) text += u'\t';
            text += sheet.cell(row, column);
        }
        if (selection.top != selection.bottom) text += u'\n';
    }
    return text;
}

Sheet emptied(Sheet sheet, const Selection &selection) {
    for (const int column : selectedColumns(selection))
        for (int row = selection.top; row <= selection.bottom; ++row)
            if (!sheet.cell(row, column).isEmpty()) sheet.setCell(row, column, {});
    return sheet;
}

Selection withinTable(const Sheet &sheet, Selection selection) {
    if (selection.mode != Selection::Mode::All) return selection;
    const Sheet::Extent table = tableExtent(sheet);
    selection.bottom = std::min(selection.bottom, table.row);
    selection.right = std::min(selection.right, table.column);
    return selection;
}

static std::optional<Pasted> written(Sheet sheet, const QString &text, int row, int column) {
    const QList<QStringView> rows = lines(text);
    const qsizetype width = widest(rows);
    const qint64 rowCount = std::max<qint64>(sheet.rowCount(), row + rows.size());
    const qint64 columnCount = std::max<qint64>(sheet.columnCount(), column + width);
    if (!Sheet::fits(rowCount, columnCount)) return std::nullopt;
    sheet.growRows(static_cast<int>(rowCount), defaultRowName);
    sheet.growColumns(static_cast<int>(columnCount), gridIndex);

    for (int i = 0; i < rows.size(); ++i) {
        int at = column;
        for (const QStringView cell : rows[i].tokenize(u'\t')) sheet.setCell(row + i, at++, cell.toString());
    }
    const int bottom = row + static_cast<int>(rows.size()) - 1, right = column + static_cast<int>(width) - 1;
    const Selection block = Selection::cells(row, column, bottom, right);
    fillAttributes(sheet, block);
    return Pasted{std::move(sheet), block};
}

// R writes no cell above the names of the rows. Where all rows end in a separator, it is that, and where the
// names repeat and the last cells are texts, these are remarks.
static bool lacksCorner(const QString &block) {
    QList<QStringView> rows = lines(block);
    const QStringView names = rows.takeFirst();
    const auto isWider = [tabs = names.count(u'\t')](QStringView row) {
        return row.count(u'\t') == tabs + 1;
    };
    const auto endsEmpty = [](QStringView row) { return row.endsWith(u'\t'); };
    const auto endsInText = [](QStringView row) {
        const QStringView last = row.sliced(row.lastIndexOf(u'\t') + 1);
        return !last.isEmpty() && last != u"NA" && !readNumber(last);
    };
    QSet<QStringView> rowNames;
    for (const QStringView row : rows) rowNames.insert(row.left(row.indexOf(u'\t')));
    const bool haveRemarks = rowNames.size() < rows.size() && std::ranges::any_of(rows, endsInText);
    return !names.startsWith(u'\t') && std::ranges::all_of(rows, isWider)
        && !std::ranges::all_of(rows, endsEmpty) && !haveRemarks;
}

std::optional<Pasted> pasted(Sheet sheet, const QString &block, int row, int column) {
    const QString text = withoutBrokenCells(block);
    return written(std::move(sheet), row == nameRow && lacksCorner(text) ? u'\t' + text : text, row, column);
}

std::unique_ptr<QMimeData> copied(const Sheet &sheet, const Selection &selection) {
    // Other programs need no empty rows and columns behind the values, unless names stand there that are
    // copied, too. Here, whole rows and columns replace others also where these are longer, but a whole table
    // only another one.
    Selection filled = selection.withinData(sheet);
    const bool isTable =
        selection.mode == Selection::Mode::All && filled.bottom >= firstDataRow; // not only names
    if (selection.top <= nameRow || selection.left <= rowNameColumn) {
        const Sheet::Extent table = tableExtent(sheet);
        if (selection.top <= nameRow) filled.right = std::clamp(table.column, filled.right, selection.right);
        if (selection.left <= rowNameColumn)
            filled.bottom = std::clamp(table.row, filled.bottom, selection.bottom);
    }
    const QString text = blockText(sheet, filled);
    const bool areWhole =
        selection.mode == Selection::Mode::Rows || selection.mode == Selection::Mode::Columns;
    QByteArray cells;
    QDataStream out(&cells, QIODevice::WriteOnly);
    out << (areWhole ? blockText(sheet, selection) : text) << selection.top << selection.left << isTable;
    auto content = std::make_unique<QMimeData>();
    content->setText(text);
    content->setData(cellsFormat, cells);
    return content;
}

static bool isNumber(QStringView cell) { return readNumber(cell.trimmed()).has_value(); }

// Whether the first column or row holds numbers only, as names seldom do.
static bool beginsWithNumbers(const QList<QStringView> &rows, Qt::Orientation along) {
    if (along == Qt::Horizontal)
        return rows.size() > 1 && std::ranges::all_of(rows.first().split(u'\t'), isNumber);
    return widest(rows) > 1
        && std::ranges::all_of(rows, [&](QStringView row) { return isNumber(row.left(row.indexOf(u'\t'))); });
}

// Tables of results and of other programs have names above their numbers.
static bool beginsWithNames(const Sheet &sheet, const Selection &block) {
    if (block.top != firstDataRow || block.bottom == block.top) return false;
    bool found = false;
    for (int column = std::max(block.left, firstDataColumn); column <= block.right; ++column) {
        const QString &name = sheet.cell(block.top, column), &value = sheet.cell(block.top + 1, column);
        if (isNumber(name)) return false;
        const bool isWord = name != "NA" && std::ranges::any_of(name, [](QChar c) { return c.isLetter(); });
        found |= isWord && isNumber(value);
    }
    return found;
}

// A whole table in place of another, with the attributes that were copied, whichever are shown now.
static std::optional<Pasted> replaced(const Sheet &sheet, const QString &table, int top, int left) {
    Selection old = Selection::all(sheet);
    old.top = top;
    old.left = left;
    auto result = written(emptied(sheet, withinTable(sheet, old)), table, top, left);
    if (result) fillAttributes(result->sheet, Selection::all(result->sheet), defaultColumnName);
    return result;
}

std::optional<Pasted> pasted(Sheet sheet, const QMimeData &content, const Selection &at) {
    QDataStream cells(content.data(cellsFormat));
    QString text;
    int row = at.top, column = at.left, top = 0, left = 0;
    bool isTable = false;
    cells >> text >> top >> left >> isTable;
    const bool isIntact = cells.status() == QDataStream::Ok && cells.atEnd();
    if (isIntact && isTable && at.mode == Selection::Mode::All) return replaced(sheet, text, top, left);
    if (!isIntact) {
        text = content.text();
        top = left = 0;
    }
    const QList<QStringView> rows = lines(text);
    // What was copied with the lists before the names goes where these are, if it is pasted at the names or
    // at the first data.
    if (left == colorColumn && widest(rows) >= rowNameColumn && column <= firstDataColumn)
        column = colorColumn;
    if (top == typeRow && rows.size() >= nameRow && row <= firstDataRow) row = typeRow;
    auto result =
        isIntact ? written(std::move(sheet), text, row, column) : pasted(std::move(sheet), text, row, column);
    if (!result) return result;
    result->becameAttributes =
        (row == typeRow && top != typeRow) || (column == colorColumn && left != colorColumn)
        || (row == nameRow && top != nameRow && beginsWithNumbers(rows, Qt::Horizontal))
        || (column == rowNameColumn && left != rowNameColumn && beginsWithNumbers(rows, Qt::Vertical));
    result->hasNamesAsData = top < firstDataRow && beginsWithNames(result->sheet, result->block);
    return result;
}
