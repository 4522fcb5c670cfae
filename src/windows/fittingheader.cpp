/*
 * Measures cells and headings near the view and sets the widths of the columns from them. Whatever
 * may change the result calls `fitSoon`, whose timer runs `fit` once. That measures into `needs`,
 * decides how wide the row names may be, then either shares out the width or lets the table
 * scroll, and last counts the lines of the headings. `measured` tells when scrolling calls for a
 * new round, and `chosen` holds the user's own widths, which override the measured ones.
 */
#include "windows/fittingheader.h"

#include <QEvent>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QTableView>

#include <algorithm>
#include <cmath>

namespace {

constexpr int padding = 10; // of a cell, on both sides together
constexpr int narrowestColumn = 44, narrowestName = 110;
constexpr int widestText = 2 * widestName; // without headings, by which the user could widen its column
constexpr int longestNumber = 22;          // in letters
constexpr int mostLines = 3;
// With 40 columns 70 rows are measured, with 4 columns 700, so the work stays about the same for a
// table of any shape.
constexpr int measuredColumns = 40, measuredCells = 2800;
constexpr int columnsBefore = 5, rowsBefore = 10; // of the measured ones, those before the view

// Adds up the letters, which is many times as fast as laying the text out.
int widthOf(QStringView text, const QFontMetricsF &metrics, int widest = widestName) {
    // It stops at `widest`, so a very long text costs no more than one that just reaches the
    // limit.
    double width = padding;
    for (const QChar letter : text) {
        width += metrics.horizontalAdvance(letter);
        if (width >= widest) return widest;
    }
    return static_cast<int>(std::ceil(width));
}

// Looks at the first character and the length only, so a date such as 2020-01-31 counts as a
// number and isn't shortened either.
bool isNumber(const QString &text) {
    return !text.isEmpty() && text.size() <= longestNumber && (text[0].isDigit() || text[0] == u'-');
}

// Each word keeps the blank or underscore that ends it.
QStringList wordsOf(const QString &text) {
    // "Mean value_x" gives "Mean ", "value_" and "x". Joined again, the words are the whole text.
    // A text that ends in a blank gives an empty last word, and an empty text gives one empty
    // word.
    QStringList words{QString()};
    for (const QChar letter : text) {
        words.last() += letter;
        if (letter == u' ' || letter == u'_') words.append(QString());
    }
    return words;
}

} // namespace

FittingHeader::FittingHeader(QTableView *table) : QHeaderView(Qt::Horizontal, table), table(table) {
    setSectionsClickable(true);
    timer.setSingleShot(true);
    connect(&timer, &QTimer::timeout, this, &FittingHeader::fit);
    connect(table->model(), &QAbstractItemModel::modelReset, this, [this] {
        needs.clear();
        chosen.clear();
        lineCount = 1;
        fitSoon();
    });
    connect(this, &QHeaderView::sectionResized, this, [this](int section, int, int width) {
        // `fit` resizes columns itself. Without this its own widths would be taken for the user's.
        if (fitting) return;
        // The other columns keep their widths too, or the edge would run away from the mouse.
        for (const auto &[other, need] : needs) chosen[other] = sectionSize(other);
        chosen[section] = width;
        fitSoon();
    });
    for (const QScrollBar *bar : {table->horizontalScrollBar(), table->verticalScrollBar()})
        connect(bar, &QScrollBar::valueChanged, this, [this] {
            // The cells measured around the view let the user scroll a little without a new round.
            if (!measured.contains(cellsInView())) fitSoon();
        });
    table->viewport()->installEventFilter(this);
}

void FittingHeader::fitSoon() {
    // A timer of 0 fires when control is back in the event loop, so many calls in a row lead to
    // one fit.
    if (!timer.isActive()) timer.start(0);
}

bool FittingHeader::eventFilter(QObject *watched, QEvent *event) {
    if (event->type() == QEvent::Show || event->type() == QEvent::Resize) fitSoon();
    return QHeaderView::eventFilter(watched, event);
}

// ---- Widths ----

void FittingHeader::fit() {
    if (!table->isVisible()) return;
    const QScopedValueRollback ownChanges(fitting, true);
    measure();

    QHeaderView *names = table->verticalHeader();
    const bool named = !names->isHidden();
    // The names and the columns share this sum, which stays the same when the border between them
    // moves.
    const int width = table->viewport()->width() + (named ? names->width() : 0);
    const int wanted = std::clamp(names->sizeHint().width(), names->minimumWidth(), widestName);
    const int least = std::min(wanted, std::max(narrowestName, names->minimumWidth()));
    // `needs` has an entry for each column only when all have been measured. Otherwise their total
    // is unknown and the table scrolls.
    const bool fits = std::ssize(needs) == count() && total(Numbers) + (named ? least : 0) <= width;
    // With a width of 600, numbers that need 450 and names between 110 and 200, the names get the
    // 150 that are left.
    const int nameWidth = fits ? std::clamp(width - total(Numbers), least, wanted) : wanted;
    // Once the user has set a column, the limit of the names stays as it is.
    if (chosen.empty()) names->setMaximumWidth(nameWidth < wanted ? nameWidth : widestName);

    if (fits)
        shareOut(width - (named ? nameWidth : 0));
    else // it scrolls in any case
        for (int section = measured.left(); section <= measured.right(); ++section)
            resizeSection(section, needs[section][Words]);

    // With only some columns measured the count can grow but not shrink, so the header doesn't
    // change its height back and forth while the user scrolls.
    if (measured.width() == count()) lineCount = 1;
    for (int section = measured.left(); section <= measured.right(); ++section)
        if (const Needs &need = needs[section];
            sectionSize(section) < need[Heading] || need[Heading] >= widestName || chosen.contains(section))
            lineCount = std::max(lineCount, static_cast<int>(lines(section).size()));
    emit geometriesChanged();
    viewport()->update();
}

QRect FittingHeader::cellsInView() const {
    const QRect view = table->viewport()->rect();
    // Both calls return -1 where the table ends before the view does; the last column or row
    // stands in.
    const int right = table->columnAt(view.right()), bottom = table->rowAt(view.bottom());
    return {QPoint(table->columnAt(0), table->rowAt(0)),
            QPoint(right < 0 ? count() - 1 : right, bottom < 0 ? model()->rowCount() - 1 : bottom)};
}

void FittingHeader::measure() {
    const QFontMetricsF metrics(font());
    // A table of up to 40 columns is measured from its first one, wherever it is scrolled to.
    const int left = count() > measuredColumns ? std::max(table->columnAt(0) - columnsBefore, 0) : 0;
    const int right = std::min(left + measuredColumns, count());
    const int top = std::max(table->rowAt(0) - rowsBefore, 0);
    const int bottom = std::min(top + measuredCells / std::max(right - left, 1), model()->rowCount());
    measured = QRect(left, top, right - left, bottom - top);
    for (int section = left; section < right; ++section) {
        Needs &need = needs[section];
        // Raises this need and all later ones, which keeps them in ascending order, as the clamp
        // in `shareOut` requires. A need doesn't shrink when other rows are measured; a reset of
        // the model clears it.
        const auto require = [&need](Room room, int width) {
            for (int more = room; more <= Ease; ++more) need[more] = std::max(need[more], width);
        };
        require(Numbers, std::min(narrowestColumn, defaultSectionSize()));
        for (int row = top; row < bottom; ++row) {
            // The text of a cell that spans several columns says nothing about the width of this
            // one.
            if (table->columnSpan(row, section) > 1) continue;
            const QString text = model()->index(row, section).data().toString();
            const int width = widthOf(text, metrics, isHidden() ? widestText : widestName);
            // Text may be cut down to 110 pixels at this level, while a number counts in full.
            require(Numbers, isNumber(text) ? width : std::min(width, narrowestName));
            require(Words, width);
        }
        const QString heading = model()->headerData(section, orientation()).toString();
        for (const QString &word : wordsOf(heading)) require(Words, widthOf(word.trimmed(), metrics));
        require(Heading, widthOf(heading, metrics));
        require(Ease, defaultSectionSize());
    }
    // Comes last, to replace what was just measured. With the same width at all levels, `shareOut`
    // can neither widen nor narrow the column.
    for (const auto &[section, width] : chosen) needs[section].fill(width);
}

int FittingHeader::total(Room room) const {
    int sum = 0;
    for (const auto &[section, need] : needs) sum += need[room];
    return sum;
}

// All columns get the most room that all can have; of the next, the narrow ones get theirs first.
void FittingHeader::shareOut(int width) {
    Room room = Ease;
    while (room > Numbers && total(room) > width) room = Room(room - 1);
    const Room next = room == Ease ? Ease : Room(room + 1);

    int limit = widestText;
    // Say two columns need 60 each for their words, 100 and 200 for their headings, and 250 are
    // there. The limit sinks to 150: the first gets its full 100, the second 150.
    const auto share = [&](const Needs &need) { return std::clamp(limit, need[room], need[next]); };
    const auto tooWide = [&] {
        int sum = 0;
        for (const auto &[section, need] : needs) sum += share(need);
        return sum > width;
    };
    while (limit > 0 && tooWide()) --limit;
    for (const auto &[section, need] : needs) resizeSection(section, share(need));
}

// ---- Headings ----

QStringList FittingHeader::lines(int section) const {
    const QFontMetricsF metrics(font());
    const int width = sectionSize(section);
    const auto fits = [&](const QString &line) {
        // Allows the same extra pixel as the shortening below, so that a line that fits here isn't
        // cut there.
        return metrics.horizontalAdvance(line.trimmed()) + padding <= width + 1;
    };
    QStringList lines;
    for (const QString &word : wordsOf(model()->headerData(section, orientation()).toString())) {
        // Words fill a line as long as they fit. The last permitted line takes all the rest,
        // however long, and is then shortened in its middle.
        if (!lines.isEmpty() && (word.isEmpty() || lines.size() == mostLines || fits(lines.last() + word)))
            lines.last() += word;
        else
            lines.append(word);
    }
    for (QString &line : lines) // long names often differ at their end
        line = metrics.elidedText(line.trimmed(), Qt::ElideMiddle, width + 1 - padding);
    return lines;
}

void FittingHeader::initStyleOptionForIndex(QStyleOptionHeader *option, int section) const {
    QHeaderView::initStyleOptionForIndex(option, section);
    option->text = lines(section).join(u'\n');
}

QSize FittingHeader::sizeHint() const {
    // The base class allows for one line, so three lines add two line spacings. `fit` emits
    // geometriesChanged to have the new height asked for.
    return QHeaderView::sizeHint() + QSize(0, (lineCount - 1) * fontMetrics().lineSpacing());
}
