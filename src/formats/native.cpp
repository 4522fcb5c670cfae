#include "formats/native.h"

#include "document/numbertext.h"
#include "formats/reading.h"
#include "formats/scanner.h"
#include "formats/writing.h"
#include "numerics/parallel.h"

#include <algorithm>

static constexpr int leastRows = 40;

// ---- Reading ----

QString unquoted(QStringView cell) {
    QString text = cell.toString();
    if (text.size() < 2 || !text.startsWith(u'"') || !text.endsWith(u'"')) return text;
    const QLatin1String doubled("\"\"");
    QString inner = text.mid(1, text.size() - 2);
    if (QString(inner).remove(doubled).contains(u'"')) return text;
    return inner.replace(doubled, QLatin1String("\""));
}

static void readGridLine(QByteArrayView bytes, int row, Sheet &sheet) {
    const QString line = QString::fromUtf8(bytes);
    const char16_t *const end = QStringView(line).utf16() + line.size();
    int column = colorColumn;
    for (const char16_t *start = QStringView(line).utf16(); start < end; ++column) {
        const char16_t *const stop = std::find(start, end, u'\t');
        const QStringView cell(start, stop);
        if (cell.startsWith(u'"'))
            sheet.setCell(row, column, unquoted(cell));
        else
            sheet.setCell(row, column, cell == u"." ? QString() : cell.toString());
        start = stop + 1;
    }
}

// On all processors: every cell has its own place, and the sheet is no one else's yet.
static void readGridLines(const QList<QByteArrayView> &lines, Sheet &sheet) {
    num::Context unwatched;
    num::inParallelBlocks(static_cast<int>(lines.size()), 1000, unwatched, [&](int first, int last) {
        for (int row = first; row <= last; ++row) readGridLine(lines[row - 1], row, sheet);
    });
}

static Sheet readGrid(const QList<QByteArrayView> &lines) {
    qint64 columns = 0;
    for (const QByteArrayView line : lines) {
        const qint64 ended = std::count(line.begin(), line.end(), '\t');
        columns = std::max(columns, ended + (line.endsWith('\t') ? 0 : 1));
    }
    Sheet sheet = makeSheet(std::max<qint64>(lines.size() + 1, leastRows) - firstDataRow);
    makeRoom(sheet, 0, columns - firstDataColumn + 1);
    readGridLines(lines, sheet);
    sheet.setCell(typeRow, colorColumn, QString()); // the format's mark
    return sheet;
}

namespace {

// The lines after the grid.
class TagReader {
public:
    TagReader(DocumentState &state, Notices &notices) : state(state), notices(notices) {
        state.decimals = 0;
        state.unreadLines.clear();
    }

    void read(QStringView line) {
        try {
            if (line.startsWith(u"<image"))
                readImage(line);
            else if (line.startsWith(u"<decimals>"))
                readDecimals(line);
            else if (line.startsWith(u"<stratchart"))
                readChart(line);
            else if (line.startsWith(u"<stratshown"))
                readShown(line);
            else if (line.startsWith(u"<stratpanel"))
                readPanel(line);
        } catch (const Unreadable &problem) {
            const QString text = line.toString();
            state.unreadLines.append(text);
            notices.append({Notice::Kind::Warning, problem.message + " in the line " + text});
        }
    }

private:
    void readImage(QStringView line) {
        const int number = toInteger(line.mid(7, 1));
        if (number < 1 || number > static_cast<int>(state.images.size())) return;
        state.images[number - 1] = loadSymbolImage(line.mid(9).toString());
        if (state.images[number - 1].path.isEmpty()) throw Unreadable{"Could not read the image"};
    }

    void readDecimals(QStringView line) {
        const int decimals = toInteger(line.mid(10));
        if (decimals >= 0 && decimals <= 4) state.decimals = decimals + 1;
    }

    QStringList tokens(QStringView line) const {
        Scanner scanner(line.mid(11), {.separators = " ", .marks = ">", .quote = '"'});
        QStringList result;
        for (Token token = scanner.next(); token && !token.is('>'); token = scanner.next())
            result.append(token.text);
        return result;
    }

    void readChart(QStringView line) {
        chartRead = false;
        const QStringList values = tokens(line);
        StratChart chart;
        chart.chartheight = toInteger(values.value(0));
        chart.bottomlevel = toNumber(values.value(1));
        chart.toplevel = toNumber(values.value(2));
        chart.depthaxis = values.value(3) != "0";
        chart.fontname = values.value(4);
        chart.fontsize = toNumber(values.value(5));
        chart.leveltick = toInteger(values.value(6));
        state.chart = chart;
        chartRead = true;
    }

    void readShown(QStringView line) {
        if (!chartRead) throw Unreadable{"No chart settings"};
        QList<int> shown;
        for (const QString &position : tokens(line)) shown.append(toInteger(position));
        state.chart.shown = shown;
    }

    void readPanel(QStringView line) {
        if (!chartRead) throw Unreadable{"No chart settings"};
        const QStringList values = tokens(line);
        StratPanel panel;
        panel.width = values.value(0);
        panel.title = values.value(1);
        panel.depth = toInteger(values.value(2));
        panel.data = toInteger(values.value(3));
        panel.data2 = toInteger(values.value(4));
        panel.type = toInteger(values.value(5));
        panel.levels = values.value(6, "0") != "0";
        panel.levelsr = values.value(7, "0") != "0";
        state.chart.panels.append(panel);
    }

    DocumentState &state;
    Notices &notices;
    bool chartRead = false;
};

} // namespace

bool isNative(const QByteArray &bytes) { return decodeText(bytes.left(4)).startsWith(u':'); }

// Tells whether a file without a last line end lacks more. People may leave that out, but not a TAB that ends
// each row.
static bool isCutOff(const QList<QByteArrayView> &grid, const QList<QByteArrayView> &tags) {
    if (!tags.isEmpty()) return true;
    return grid.value(0).endsWith('\t') && grid.last().count('\t') < grid.first().count('\t');
}

DocumentState readNative(const QByteArray &bytes, const DocumentState &open, Notices &notices) {
    // Decoding line by line takes far less memory than the whole text.
    const QByteArray utf8 = bytes.isValidUtf8() ? bytes : decodeText(bytes).toUtf8();
    QList<QByteArrayView> grid, tags;
    for (const QByteArrayView line : splitLines(QByteArrayView(utf8)))
        (line.startsWith('<') ? tags : grid).append(line);

    const bool ended = utf8.endsWith('\n') || utf8.endsWith('\r');
    if (!ended && isCutOff(grid, tags)) notices.append(endsWithinLine());

    DocumentState state = open;
    state.sheet = readGrid(grid);
    TagReader reader(state, notices);
    for (const QByteArrayView tag : tags) reader.read(QString::fromUtf8(tag));
    return state;
}

// ---- Writing ----

static bool hasDefaultAttributes(const Sheet &sheet, int row) {
    return sheet.cell(row, colorColumn) == QLatin1String("Black")
        && sheet.cell(row, symbolColumn) == rowSymbols().first() && sheet.rowName(row) == defaultRowName(row);
}

// The last row and column that hold data, or attributes other than those of a new sheet.
static Sheet::Extent writtenExtent(const Sheet &sheet) {
    const Sheet::Extent data = sheet.used();
    int row = sheet.rowCount() - 1, column = sheet.columnCount() - 1;
    while (row > std::max(data.row, nameRow) && hasDefaultAttributes(sheet, row)) --row;
    while (column > std::max(data.column, rowNameColumn) && sheet.type(column) == columnTypes().first()
           && sheet.columnName(column) == defaultColumnName(column))
        --column;
    return {row, column};
}

static void writeCell(const QString &cell, int column, QString &line) {
    const bool misread = cell == QLatin1String(".") || cell.startsWith(u'"')
                      || (column == colorColumn && cell.startsWith(u'<'));
    line += misread ? u'"' + QString(cell).replace(u'"', QLatin1String("\"\"")) + u'"' : cell;
}

static QByteArray writeGrid(const Sheet &sheet) {
    const Sheet::Extent extent = writtenExtent(sheet);
    QByteArray bytes;
    QString line;
    for (int row = typeRow; row <= extent.row; ++row) {
        line.resize(0); // keeps its memory
        for (int column = colorColumn; column <= extent.column; ++column) {
            if (row == typeRow && column == colorColumn)
                line += u':';
            else
                writeCell(sheet.cell(row, column), column, line);
            line += u'\t';
        }
        line += QLatin1String("\r\n");
        bytes += line.toUtf8();
    }
    return bytes;
}

// A token that blanks or a ">" don't split.
static QString quoted(QString token) { return u'"' + token.replace(u'"', QLatin1String("\"\"")) + u'"'; }

static QString widthToken(const QString &width) {
    const bool plain =
        !width.isEmpty() && !width.contains(u' ') && !width.contains(u'>') && !width.contains(u'"');
    return plain ? width : quoted(width);
}

static QString flag(bool checked) { return checked ? "-1" : "0"; }

// Has the digits that it takes to read the same number back: a range that shrinks loses the rows at its ends.
static QString levelToken(double level) {
    const QString usual = writtenNumber(level);
    return readNumber(usual) == level ? usual : generalNumber(level, 17, 1, Separator::Point);
}

static void writeChart(const StratChart &chart, QStringList &lines) {
    if (chart.panels.isEmpty()) return;
    const auto line = [&lines](const char *tag, const QStringList &tokens, const char *end) {
        lines.append(tag + tokens.join(u' ') + end);
    };
    line("<stratchart ",
         {QString::number(chart.chartheight), levelToken(chart.bottomlevel), levelToken(chart.toplevel),
          flag(chart.depthaxis), quoted(chart.fontname), writtenNumber(chart.fontsize),
          QString::number(chart.leveltick)},
         " >");
    QStringList shown;
    for (const int position : chart.shown) shown.append(QString::number(position));
    if (!shown.isEmpty()) line("<stratshown ", shown, " >");
    for (const StratPanel &panel : chart.panels)
        line("<stratpanel ",
             {widthToken(panel.width), quoted(panel.title), QString::number(panel.depth),
              QString::number(panel.data), QString::number(panel.data2), QString::number(panel.type),
              flag(panel.levels), flag(panel.levelsr)},
             "  >");
}

QByteArray writeNative(const DocumentState &state) {
    QStringList lines, unread = state.unreadLines;
    for (std::size_t i = 0; i < state.images.size(); ++i) {
        if (state.images[i].path.isEmpty()) continue;
        const QString tag = "<image " + QString::number(i + 1) + ">";
        lines.append(tag + state.images[i].path);
        unread.removeIf([&](const QString &line) { return line.startsWith(tag); }); // of the one before
    }
    if (state.decimals > 0) lines.append("<decimals>" + QString::number(state.decimals - 1));
    writeChart(storedChart(state.chart, state.sheet), lines);
    lines += unread;
    return writeGrid(state.sheet) + joinLines(lines);
}
