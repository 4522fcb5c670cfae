#include "windows/resultgrid.h"

#include "dialogs/guard.h"
#include "numerics/parallel.h"
#include "windows/fittingheader.h"
#include "windows/textview.h"

#include <QAbstractButton>
#include <QAbstractTableModel>
#include <QClipboard>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QHash>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QScrollBar>
#include <QSet>
#include <QStyledItemDelegate>

#include <algorithm>
#include <optional>
#include <stdexcept>

namespace {

constexpr int margin = 4;
constexpr int shortText = 12; // letters that are never shortened

} // namespace

class ResultGridModel : public QAbstractTableModel {
public:
    using QAbstractTableModel::QAbstractTableModel;

    struct Contents {
        int rows = 0, columns = 0;
        ResultGrid::Cells cellAt = {};
        ResultGrid::Colors colorAt = {};
        QHash<int, QList<std::optional<ResultCell>>> cells = {}; // those that have been set, by row
        QHash<QPair<int, int>, Argb> colors = {};
        QSet<int> titleRows = {};
    };

    void reset(Contents next) {
        beginResetModel();
        contents = std::move(next);
        endResetModel();
    }

    void setHeaders(int rows, int columns) {
        beginResetModel();
        headerRows = rows;
        headerColumns = columns;
        endResetModel();
    }

    void check(int row, int column) const {
        if (row < 0 || row >= contents.rows || column < 0 || column >= contents.columns)
            throw std::out_of_range("A cell outside the table of results");
    }

    QString text(int row, int column) const {
        check(row, column);
        std::optional<ResultCell> cell = contents.cells.value(row).value(column);
        if (!cell) cell = contents.cellAt ? contents.cellAt(row, column) : ResultCell();
        return cell->digits == 0 ? cell->text : resultNumber(cell->number, cell->digits, undefined);
    }

    Argb color(int row, int column) const {
        check(row, column);
        const bool asks = contents.colorAt && row >= headerRows && column >= headerColumns;
        return contents.colors.value({row, column}, asks ? contents.colorAt(row, column) : 0);
    }

    int rowCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : std::max(0, contents.rows - headerRows);
    }
    int columnCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : std::max(0, contents.columns - headerColumns);
    }

    QVariant data(const QModelIndex &index, int role) const override {
        if (!index.isValid()) return {};
        const int row = index.row() + headerRows, column = index.column() + headerColumns;
        if (role == Qt::DisplayRole) return text(row, column);
        if (role == Qt::ToolTipRole && text(row, column).size() > shortText)
            return plainToolTip(text(row, column));
        if (role == Qt::FontRole && contents.titleRows.contains(row)) {
            QFont bold;
            bold.setBold(true);
            return bold;
        }
        if (role == Qt::FontRole && column == linkColumn) {
            QFont underlined;
            underlined.setUnderline(true);
            return underlined;
        }
        if (role == Qt::ForegroundRole && column == linkColumn) return QPalette().link();
        if (role != Qt::BackgroundRole && role != Qt::ForegroundRole) return {};
        const Argb background = color(row, column);
        if (background == 0) return {};
        return role == Qt::BackgroundRole ? toColor(background) : QColor(Qt::black);
    }

    QVariant headerData(int section, Qt::Orientation orientation, int role) const override {
        const bool above = orientation == Qt::Horizontal;
        if ((above ? headerRows : headerColumns) == 0 || (role != Qt::DisplayRole && role != Qt::ToolTipRole))
            return {};
        const int row = above ? 0 : section + headerRows, column = above ? section + headerColumns : 0;
        if (section < 0 || row >= contents.rows || column >= contents.columns) return {};
        return role == Qt::ToolTipRole ? plainToolTip(text(row, column)) : text(row, column);
    }

    Contents contents;
    int headerRows = 1, headerColumns = 1;
    int linkColumn = -1;
    QString undefined = "NA";
};

namespace {

// Not every style marks a name that it cuts.
class NameHeader : public QHeaderView {
public:
    explicit NameHeader(QWidget *parent) : QHeaderView(Qt::Vertical, parent) { setSectionsClickable(true); }

private:
    void initStyleOptionForIndex(QStyleOptionHeader *option, int section) const override {
        QHeaderView::initStyleOptionForIndex(option, section);
        // Names are cut in the middle, as long ones often differ at their end.
        QStyleOptionHeader whole(*option);
        whole.rect = QRect(0, 0, width(), sectionSize(section));
        const int room = style()->subElementRect(QStyle::SE_HeaderLabel, &whole, this).width();
        option->text = fontMetrics().elidedText(option->text, Qt::ElideMiddle, room);
    }
};

class TurnedHeader : public QHeaderView {
public:
    explicit TurnedHeader(QWidget *parent) : QHeaderView(Qt::Horizontal, parent) {}

private:
    QString heading(int section) const { return model()->headerData(section, orientation()).toString(); }

    QSize sectionSizeFromContents(int section) const override {
        const int length = fontMetrics().horizontalAdvance(heading(section)) + 3 * margin;
        return {defaultSectionSize(), std::min(length, widestName * 2 / 3)};
    }

    void paintSection(QPainter *painter, const QRect &rect, int section) const override {
        QStyleOptionHeader background;
        initStyleOption(&background);
        background.rect = rect;
        painter->save();
        style()->drawControl(QStyle::CE_HeaderSection, &background, painter, this);
        painter->translate(rect.left(), rect.bottom() - margin);
        painter->rotate(-90);
        painter->setPen(palette().color(QPalette::ButtonText));
        const int length = rect.height() - 2 * margin;
        painter->drawText(QRect(0, 0, length, rect.width()), Qt::AlignLeft | Qt::AlignVCenter,
                          fontMetrics().elidedText(heading(section), Qt::ElideMiddle, length));
        painter->restore();
    }
};

// A cell that the table's edge cuts is shortened with a mark, or 7.695E-7 would read as 7.6.
class EdgeDelegate : public QStyledItemDelegate {
public:
    explicit EdgeDelegate(QTableView *table) : QStyledItemDelegate(table), table(table) {}

private:
    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        QStyleOptionViewItem inView = option;
        inView.rect.setLeft(std::max(option.rect.left(), 0));
        inView.rect.setRight(std::min(option.rect.right(), table->viewport()->width() - 1));
        QStyledItemDelegate::paint(painter, inView, index);
    }

    // Laying out a huge text takes seconds. "Copy" gives it whole.
    QString displayText(const QVariant &value, const QLocale &) const override {
        return value.toString().left(1000).replace(u'\n', QChar::LineSeparator);
    }

    const QTableView *table;
};

class PaintingDelegate : public QStyledItemDelegate {
public:
    PaintingDelegate(ResultGrid::Painter draw, ResultGridModel *model)
        : QStyledItemDelegate(model), draw(std::move(draw)), model(model) {}

private:
    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        painter->save();
        if (option.state & QStyle::State_Selected) painter->fillRect(option.rect, option.palette.highlight());
        draw(*painter, option.rect, index.row() + model->headerRows, index.column() + model->headerColumns);
        painter->restore();
    }

    ResultGrid::Painter draw;
    const ResultGridModel *model;
};

QString textOf(const ResultGrid &grid, int top, int left, int bottom, int right) {
    constexpr int cellsForThread = 20'000;
    const int rows = std::max(1, cellsForThread / std::max(1, right - left + 1));
    QStringList blocks(std::max(0, bottom - top + rows) / rows);
    QString *const texts = blocks.data();
    num::Context unwatched;
    num::inParallelBlocks(bottom - top + 1, rows, unwatched, [&](int first, int last) {
        QString &text = texts[(first - 1) / rows];
        for (int row = top + first - 1; row < top + last; ++row)
            for (int column = left; column <= right; ++column) {
                text += grid.cell(row, column);
                text += column < right ? QLatin1String("\t") : QLatin1String("\r\n");
            }
    });
    return blocks.join(QString());
}

} // namespace

ResultGrid::ResultGrid(QWidget *parent)
    : QTableView(parent), cells(new ResultGridModel(this)), corner(new QLabel) {
    setModel(cells);
    setHorizontalHeader(new FittingHeader(this));
    setVerticalHeader(new NameHeader(this));
    setItemDelegate(new EdgeDelegate(this));
    connect(horizontalScrollBar(), &QScrollBar::valueChanged, viewport(), qOverload<>(&QWidget::update));
    verticalHeader()->setResizeContentsPrecision(20);
    horizontalHeader()->setResizeContentsPrecision(20);
    setEditTriggers(NoEditTriggers);
    setTabKeyNavigation(false); // else the keyboard never leaves the table
    setWordWrap(false);
    setSelectionMode(ContiguousSelection);
    horizontalHeader()->setDefaultSectionSize(100);
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 2 * margin);
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setMaximumWidth(widestName);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    verticalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);

    auto *button = findChild<QAbstractButton *>(); // between the headers, where the view shows no text itself
    auto *layout = new QHBoxLayout(button);
    layout->setContentsMargins(margin, 0, margin, 0);
    layout->addWidget(corner);
    corner->setTextFormat(Qt::PlainText);
}

void ResultGrid::hideHeaders() {
    cells->setHeaders(0, 0);
    horizontalHeader()->hide();
    verticalHeader()->hide();
}

void ResultGrid::hideHeaderColumn(bool hidden) {
    cells->setHeaders(1, hidden ? 0 : 1);
    verticalHeader()->setHidden(hidden);
}

void ResultGrid::turnHeadings(int columnWidth) {
    turned = true;
    setHorizontalHeader(new TurnedHeader(this));
    horizontalHeader()->setMinimumSectionSize(columnWidth);
    horizontalHeader()->setDefaultSectionSize(columnWidth);
}

void ResultGrid::setUndefined(const QString &word) {
    cells->undefined = word;
    viewport()->update();
}

void ResultGrid::setPainter(Painter painter) {
    setItemDelegate(new PaintingDelegate(std::move(painter), cells));
}

void ResultGrid::setLinks(int column, std::function<void(int)> follow) {
    cells->linkColumn = column;
    followLink = [this, follow = std::move(follow)](const QModelIndex &index) {
        if (index.isValid() && index.column() + cells->headerColumns == cells->linkColumn)
            guarded([&] { follow(index.row() + cells->headerRows); });
    };
    connect(this, &QTableView::clicked, this, followLink);
}

void ResultGrid::setSize(int rows, int columns) { setTable(rows, columns, {}); }

void ResultGrid::setTable(int rows, int columns, Cells cellAt, Colors colorAt) {
    clearSpans();
    corner->clear();
    cells->reset({rows, columns, std::move(cellAt), std::move(colorAt)});
    if (cells->contents.cellAt && rows > 0 && columns > 0) showChange(0, 0);
}

void ResultGrid::setTable(QStringList rownames, QStringList colnames, num::TarrayDD values, int digits) {
    const int rows = values.rows() + 1, columns = values.columns() + 1;
    setTable(rows, columns,
             [rownames, colnames, values = std::move(values), digits](int row, int column) -> ResultCell {
                 if (row == 0) return colnames.value(column - 1);
                 if (column == 0) return rownames.value(row - 1);
                 return {values[row][column], digits};
             });
}

void ResultGrid::setPairs(const QStringList &names, Cells pairAt, Colors colorAt) {
    const auto cellAt = [names, pairAt = std::move(pairAt)](int row, int column) -> ResultCell {
        if (row == 0 || column == 0) return names.value(row + column - 1);
        return pairAt(row, column);
    };
    const int size = static_cast<int>(names.size()) + 1;
    setTable(size, size, cellAt, std::move(colorAt));
}

void ResultGrid::setCell(int row, int column, const ResultCell &content) {
    cells->check(row, column);
    auto &cellsOfRow = cells->contents.cells[row];
    cellsOfRow.resize(columnCount());
    cellsOfRow[column] = content;
    showChange(row, column);
}

void ResultGrid::setRow(int row, const QList<ResultCell> &contents, int firstColumn) {
    for (const ResultCell &content : contents) setCell(row, firstColumn++, content);
}

void ResultGrid::setColumn(int column, const QString &heading, num::Values values, int digits) {
    setCell(0, column, heading);
    for (int row = 1; row <= values.size(); ++row) setCell(row, column, values[row], digits);
}

void ResultGrid::setTitleRow(int row, const QString &title) {
    cells->contents.titleRows.insert(row);
    setCell(row, cells->headerColumns, title);
    if (cells->columnCount() > 1) setSpan(row - cells->headerRows, 0, 1, cells->columnCount());
}

void ResultGrid::setCellColor(int row, int column, Argb color) {
    cells->check(row, column);
    cells->contents.colors.insert({row, column}, color);
    viewport()->update();
}

int ResultGrid::rowCount() const { return cells->contents.rows; }
int ResultGrid::columnCount() const { return cells->contents.columns; }
QString ResultGrid::cell(int row, int column) const { return cells->text(row, column); }
Argb ResultGrid::cellColor(int row, int column) const { return cells->color(row, column); }

void ResultGrid::showChange(int row, int column) {
    const int viewRow = row - cells->headerRows, viewColumn = column - cells->headerColumns;
    if (viewRow >= 0 && viewColumn >= 0) {
        viewport()->update(); // a signal for each cell would take most of the time
    } else if (viewRow >= 0) {
        emit cells->headerDataChanged(Qt::Vertical, viewRow, viewRow);
    } else if (viewColumn >= 0) {
        emit cells->headerDataChanged(Qt::Horizontal, viewColumn, viewColumn);
    } else {
        corner->setText(cell(0, 0));
        verticalHeader()->setMinimumWidth(std::min(widestName, corner->sizeHint().width() + 2 * margin));
    }
    if (!turned) static_cast<FittingHeader *>(horizontalHeader())->fitSoon();
}

// "Ctrl+C" copies what is selected; the window's "Copy" everything.
void ResultGrid::keyPressEvent(QKeyEvent *event) {
    if (followLink && (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter))
        return followLink(currentIndex());
    const QItemSelection selection = selectionModel()->selection();
    if (!event->matches(QKeySequence::Copy) || selection.isEmpty()) {
        QTableView::keyPressEvent(event);
        return;
    }
    const QItemSelectionRange &range = selection.first();
    const int down = cells->headerRows, right = cells->headerColumns;
    QGuiApplication::clipboard()->setText(textOf(*this, range.top() + down, range.left() + right,
                                                 range.bottom() + down, range.right() + right));
}

QString gridtotext(const ResultGrid &grid) {
    return textOf(grid, 0, 0, grid.rowCount() - 1, grid.columnCount() - 1);
}
