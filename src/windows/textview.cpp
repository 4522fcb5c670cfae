/*
 * Turns a small subset of HTML into lines of cells and lays them out in a read-only view, with tab
 * stops as columns. The parser splits the text at its tags; setText then works out where each
 * column must stand, asks for the width that this needs, and writes one text block per line. Plain
 * text for copying comes from the same parser, so both have the same tabs. The markup last set is
 * kept, since a new font or palette needs the whole layout again.
 */
#include "windows/textview.h"

#include "windows/appearance.h"
#include <QMimeData>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollBar>
#include <QTextBlock>
#include <QTextCursor>
#include <QTextDocumentFragment>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <vector>

namespace {

struct Fragment {
    QString text;
    QTextCharFormat format;
};

struct Cell { // what stands between two <ind> tags
    int x = 0;
    std::vector<Fragment> fragments = {};
    int tabs = 1; // before it: one more for each empty column that it follows

    double width(const QFont &font) const {
        double sum = 0;
        for (const Fragment &fragment : fragments) {
            QFont styled = font;
            styled.setBold(fragment.format.fontWeight() >= QFont::Bold);
            styled.setItalic(fragment.format.fontItalic());
            sum += QFontMetricsF(styled).horizontalAdvance(fragment.text);
        }
        return sum;
    }
};

// Holds at least one cell, the one at the start of the line, so front and back are valid.
struct Line {
    std::vector<Cell> cells{Cell()};
    Qt::Alignment alignment = Qt::AlignLeft;
    bool ruler = false;

    bool isEmpty() const { return cells.size() == 1 && cells.front().fragments.empty(); }
    // A cell without text passes as bold, so a heading may leave its first column empty.
    bool isHeading() const { // of columns: bold in all of them
        return cells.size() > 1 && std::ranges::all_of(cells, [](const Cell &cell) {
                   return std::ranges::all_of(cell.fragments, [](const Fragment &fragment) {
                       return fragment.format.fontWeight() >= QFont::Bold;
                   });
               });
    }
};

// The value with or without its quotes, up to the first blank. It is empty when the tag lacks the
// attribute, and a position then reads as 0.
QString attribute(const QString &tag, const QString &name) {
    static const QString pattern = QStringLiteral("\\b%1\\s*=\\s*\"?([^\"\\s>]*)");
    return QRegularExpression(pattern.arg(name), QRegularExpression::CaseInsensitiveOption)
        .match(tag)
        .captured(1);
}

// What is read goes into the last cell of the last line. The format stays in force across cells
// and lines until its closing tag. One object serves for one parse, as the lines are moved out at
// the end.
class Parser {
public:
    std::vector<Line> parse(const QString &html) {
        qsizetype from = 0;
        while (from < html.size()) {
            const qsizetype tag = html.indexOf(u'<', from);
            text(html.mid(from, tag < 0 ? -1 : tag - from));
            if (tag < 0) break;
            const qsizetype end = html.indexOf(u'>', tag + 1);
            apply(html.mid(tag + 1, end < 0 ? -1 : end - tag - 1));
            from = end < 0 ? html.size() : end + 1;
        }
        countTabs();
        return std::move(lines);
    }

private:
    // Undoes what escaped does; other entities stay as they are written.
    void text(QString piece) {
        if (piece.isEmpty()) return;
        piece.replace("&lt;", "<", Qt::CaseInsensitive);
        lines.back().cells.back().fragments.push_back({piece, format});
    }

    void breakLine() {
        const Qt::Alignment alignment = lines.back().alignment;
        lines.emplace_back().alignment = alignment;
    }

    void apply(const QString &tag) {
        const QString name = tag.section(u' ', 0, 0).toLower();
        if (name == "b")
            format.setFontWeight(QFont::Bold);
        else if (name == "/b")
            format.clearProperty(QTextFormat::FontWeight);
        else if (name == "i")
            format.setFontItalic(true);
        else if (name == "/i")
            format.clearProperty(QTextFormat::FontItalic);
        else if (name == "sup")
            format.setVerticalAlignment(QTextCharFormat::AlignSuperScript);
        else if (name == "sub")
            format.setVerticalAlignment(QTextCharFormat::AlignSubScript);
        else if (name == "/sup" || name == "/sub")
            format.setVerticalAlignment(QTextCharFormat::AlignNormal);
        else if (name == "font")
            format.setForeground(QColor(attribute(tag, "color")));
        else if (name == "/font")
            format.clearForeground();
        else if (name == "br" || name == "br/")
            breakLine();
        else if (name == "ind")
            lines.back().cells.push_back({attribute(tag, "x").toInt()});
        else if (name == "hr") {
            // The rule goes below the line filled so far, even an empty one.
            lines.back().ruler = true;
            breakLine();
        } else if (name == "p") {
            // A line whose first cell is still empty is used for the paragraph, so no blank line
            // comes before it.
            if (!lines.back().cells.front().fragments.empty()) breakLine();
            const QString side = attribute(tag, "align").toLower();
            lines.back().alignment = side == "center" ? Qt::AlignHCenter
                                   : side == "right"  ? Qt::AlignRight
                                                      : Qt::AlignLeft;
        } else if (name == "/p") {
            // Unlike a break, this doesn't hand on the alignment: the new line is on the left
            // again.
            lines.emplace_back();
        }
    }

    // A heading and the lines below it, down to an empty line, may each have cells in some of their columns
    // only. One empty line may part the heading from them.
    void countTabs() {
        const auto isEmpty = [](const Line &line) { return line.isEmpty(); };
        for (auto heading = lines.begin(); heading != lines.end(); ++heading) {
            if (!heading->isHeading()) continue;
            auto first = heading + 1;
            if (first != lines.end() && first->isEmpty()) ++first;
            const auto end = std::find_if(first, lines.end(), isEmpty);
            // Example: the heading has cells at 0, 100 and 200, a line below only at 0 and 200.
            // The set is 0, 100, 200, so the second cell of that line is two steps from the first
            // and gets two tabs. Pasted into a spreadsheet, it lands in the third column.
            std::set<int> columns;
            for (auto line = heading; line != end; ++line)
                for (const Cell &cell : line->cells) columns.insert(cell.x);
            for (auto line = heading; line != end; ++line)
                for (std::size_t i = 1; i < line->cells.size(); ++i)
                    line->cells[i].tabs = static_cast<int>(
                        std::distance(columns.find(line->cells[i - 1].x), columns.find(line->cells[i].x)));
            // Goes on behind the lines just counted, so that a bold one among them doesn't start a
            // table with fewer columns.
            heading = end - 1;
        }
    }

    std::vector<Line> lines{Line()};
    QTextCharFormat format;
};

// Where each <ind> position ends up: at its own place, or as far right as the widest text before it needs.
// With `close`, its own place doesn't count.
std::map<int, double> columnPositions(const std::vector<Line> &lines, const QFont &font, bool close = false) {
    const double gap = QFontMetricsF(font).horizontalAdvance("  ");
    std::map<int, double> positions{{0, 0}};
    for (const Line &line : lines)
        for (const Cell &cell : line.cells) positions[cell.x] = close ? 0 : scaled(cell.x, font);
    // The map runs from left to right, and only cells further left push a column, so their
    // positions are final by then. With a gap of 8, a text 130 wide at 0 moves a column from 120
    // to 138.
    for (auto &[x, position] : positions)
        for (const Line &line : lines)
            for (std::size_t i = 1; i < line.cells.size(); ++i)
                if (line.cells[i].x == x && line.cells[i - 1].x < x)
                    position = std::max(position,
                                        positions[line.cells[i - 1].x] + line.cells[i - 1].width(font) + gap);
    return positions;
}

// The colours of results are made for white paper.
QTextCharFormat legible(QTextCharFormat format, const QPalette &palette) {
    // On a dark palette the lightness moves into the upper half and is reversed: 0 becomes 255,
    // 128 becomes 191, 255 becomes 128. Hue and saturation stay. Text without a colour of its own
    // is left as it is.
    const QColor color = format.foreground().color();
    if (format.hasProperty(QTextFormat::ForegroundBrush) && isDark(palette))
        format.setForeground(
            QColor::fromHsl(color.hslHue(), color.hslSaturation(), 255 - color.lightness() / 2));
    return format;
}

// The map is a copy because its subscript operator doesn't work on a constant one.
double widthOf(const std::vector<Line> &lines, std::map<int, double> positions, const QFont &font) {
    double width = 0;
    for (const Line &line : lines)
        width = std::max(width, positions[line.cells.back().x] + line.cells.back().width(font));
    return width;
}

} // namespace

TextView::TextView(QWidget *parent) : QTextEdit(parent) {
    setReadOnly(true);
    setWordWrapMode(QTextOption::NoWrap); // lines keep the width of the view, which rules and centring need
    document()->setDocumentMargin(10);
}

void TextView::setText(const QString &html) {
    source = html;
    const std::vector<Line> lines = Parser().parse(html);
    auto positions = columnPositions(lines, font());
    // A result that its view cut off could be read for another: the window grows, and where the screen leaves
    // no room beside the options, the columns move closer together.
    const double around =
        2 * (document()->documentMargin() + frameWidth()) + verticalScrollBar()->sizeHint().width();
    // On a screen 1920 wide this is 1344; on one 1000 wide, 700 gives way to 800. The maximum
    // width of the view limits both.
    const double most =
        std::min(std::max(800.0, 0.7 * screen()->availableSize().width()), 1.0 * maximumWidth());
    // Closed up, the columns may still be wider than this; the view then asks for that width all
    // the same.
    if (widthOf(lines, positions, font()) + around > most) positions = columnPositions(lines, font(), true);
    neededWidth = static_cast<int>(std::ceil(widthOf(lines, positions, font()) + around));
    updateGeometry();

    QTextDocument &text = *document();
    text.clear();
    text.setDefaultFont(font());
    QTextCursor cursor(&text);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const Line &line = lines[i];
        QTextBlockFormat block;
        block.setAlignment(line.alignment);
        block.setLineHeight(120, QTextBlockFormat::ProportionalHeight);
        if (line.ruler)
            block.setProperty(QTextFormat::BlockTrailingHorizontalRulerWidth,
                              QTextLength(QTextLength::PercentageLength, 100));
        // With three tabs before a cell at 200, the stops are 199.8, 199.9 and 200. Each tab uses
        // up one of them, and the text still starts at 200.
        QList<QTextOption::Tab> tabs; // those before one cell end at the same place on the screen
        for (std::size_t c = 1; c < line.cells.size(); ++c)
            for (int left = line.cells[c].tabs - 1; left >= 0; --left)
                tabs.append({positions[line.cells[c].x] - 0.1 * left, QTextOption::LeftTab});
        block.setTabPositions(tabs);
        // A cleared document still has one block. Inserting another for the first line would leave
        // a blank one above it.
        if (i == 0)
            cursor.setBlockFormat(block);
        else
            cursor.insertBlock(block, QTextCharFormat());
        for (std::size_t c = 0; c < line.cells.size(); ++c) {
            if (c > 0) cursor.insertText(QString(line.cells[c].tabs, u'\t'), QTextCharFormat());
            for (const Fragment &fragment : line.cells[c].fragments)
                cursor.insertText(fragment.text, legible(fragment.format, palette()));
        }
    }
    moveCursor(QTextCursor::Start);
}

QSize TextView::minimumSizeHint() const { return QTextEdit::minimumSizeHint().expandedTo({neededWidth, 0}); }

void TextView::changeEvent(QEvent *event) {
    QTextEdit::changeEvent(event);
    if (event->type() != QEvent::PaletteChange && event->type() != QEvent::FontChange) return;
    // Read before setText, which goes back to the start of the text.
    const int place = verticalScrollBar()->value();
    setText(source);
    verticalScrollBar()->setValue(place);
}

QMimeData *TextView::createMimeDataFromSelection() const { return plainData(textCursor()); }

int TextView::textHeight() const {
    return static_cast<int>(std::ceil(document()->size().height())) + 2 * frameWidth();
}

// Drops formats, rules and alignment. The last line gets no line end.
QString htmltotext(const QString &html) {
    QStringList texts;
    for (const Line &line : Parser().parse(html)) {
        QString &text = texts.emplace_back();
        for (std::size_t c = 0; c < line.cells.size(); ++c) {
            if (c > 0) text += QString(line.cells[c].tabs, u'\t');
            for (const Fragment &fragment : line.cells[c].fragments) text += fragment.text;
        }
    }
    return texts.join("\r\n");
}

// The caller owns the result. Going through a fragment gives ordinary line ends, where
// selectedText would give paragraph separators.
QMimeData *plainData(const QTextCursor &selected) {
    auto *data = new QMimeData;
    data->setText(selected.selection().toPlainText());
    return data;
}

// This one sign is enough, since the parser takes nothing else for the start of a tag.
QString escaped(const QString &text) { return QString(text).replace(u'<', "&lt;"); }

// Empty text stays empty, because the conversion would wrap it in a paragraph and an empty tip
// would pop up.
QString plainToolTip(const QString &text) {
    return text.isEmpty() ? text : Qt::convertFromPlainText(text, Qt::WhiteSpaceNormal);
}
