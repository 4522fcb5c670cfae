#include "windows/resultgrid.h"

#include "document/numbertext.h"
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

#include <algorithm>
#include <vector>

static constexpr int widestHeader = 250; // longer names appear in full when pointed at

// Numbers become text only where they are looked at: tables of millions of them are filled at once.
struct ResultCell {
    QString text;
    double number = 0;
    int digits = 0; // 0 for a text

    QString shown() const { return digits == 0 ? text : generalNumber(number, digits); }
};

class ResultGridModel : public QAbstractTableModel {
public:
    using QAbstractTableModel::QAbstractTableModel;

    void setSize(int newRows, int newColumns) {
        // First, so that nothing has changed when the memory doesn't suffice.
        std::vector<ResultCell> empty(static_cast<std::size_t>(newRows)
                                      * static_cast<std::size_t>(newColumns));
        beginResetModel();
        rows = newRows;
        columns = newColumns;
        cells = std::move(empty);
        colors.clear();
        endResetModel();
    }

    ResultCell &cell(int row, int column) { return cells.at(place(row, column)); }
    QString text(int row, int column) const { return cells.at(place(row, column)).shown(); }

    int rowCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : std::max(0, rows - headers);
    }
    int columnCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : std::max(0, columns - headers);
    }

    QVariant data(const QModelIndex &index, int role) const override {
        const int row = index.row() + headers, column = index.column() + headers;
        if (role == Qt::DisplayRole) return text(row, column);
        if (const Argb color = colors.value({row, column}); color != 0) {
            if (role == Qt::BackgroundRole) return toColor(color);
            if (role == Qt::ForegroundRole) return QColor(Qt::black);
        }
        return {};
    }

    QVariant headerData(int section, Qt::Orientation orientation, int role) const override {
        if (headers == 0 || (role != Qt::DisplayRole && role != Qt::ToolTipRole)) return {};
        const QString name = orientation == Qt::Horizontal ? text(0, section + 1) : text(section + 1, 0);
        return role == Qt::ToolTipRole ? plainToolTip(name) : name;
    }

    int rows = 0, columns = 0;
    int headers = 1; // rows and columns of them
    QHash<QPair<int, int>, Argb> colors;

private:
    std::size_t place(int row, int column) const {
        return static_cast<std::size_t>(row) * static_cast<std::size_t>(columns)
             + static_cast<std::size_t>(column);
    }

    std::vector<ResultCell> cells;
};

static QString textOf(const ResultGrid &grid, int top, int left, int bottom, int right) {
    QString text;
    for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column)
            text += grid.cell(row, column) + (column < right ? "\t" : "\r\n");
    return text;
}

ResultGrid::ResultGrid(QWidget *parent)
    : QTableView(parent), cells(new ResultGridModel(this)), corner(new QLabel) {
    setModel(cells);
    setEditTriggers(NoEditTriggers);
    setWordWrap(false);
    setSelectionMode(ContiguousSelection);
    horizontalHeader()->setDefaultSectionSize(100);
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 8);
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setMaximumWidth(widestHeader);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    verticalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);

    auto *button = findChild<QAbstractButton *>(); // between the headers, where the view shows no text itself
    auto *layout = new QHBoxLayout(button);
    layout->setContentsMargins(4, 0, 4, 0);
    layout->addWidget(corner);
}

void ResultGrid::hideHeaders() {
    cells->headers = 0;
    horizontalHeader()->hide();
    verticalHeader()->hide();
}

void ResultGrid::setSize(int rows, int columns) {
    cells->setSize(rows, columns);
    corner->clear();
}
int ResultGrid::rowCount() const { return cells->rows; }
int ResultGrid::columnCount() const { return cells->columns; }

void ResultGrid::setCell(int row, int column, const QString &text) {
    cells->cell(row, column) = {text, 0, 0};
    showChange(row, column);
}

void ResultGrid::setCell(int row, int column, double value, int digits) {
    cells->cell(row, column) = {{}, value, digits};
    showChange(row, column);
}

void ResultGrid::setTable(const QStringList &rownames, const QStringList &colnames,
                          const num::TarrayDD &values, int digits) {
    setSize(values.rows() + 1, values.columns() + 1);
    for (int j = 1; j <= values.columns(); ++j) setCell(0, j, colnames[j - 1]);
    for (int i = 1; i <= values.rows(); ++i) {
        setCell(i, 0, rownames[i - 1]);
        for (int j = 1; j <= values.columns(); ++j) setCell(i, j, values[i][j], digits);
    }
}

QString ResultGrid::cell(int row, int column) const { return cells->text(row, column); }

void ResultGrid::setCellColor(int row, int column, Argb color) {
    cells->colors.insert({row, column}, color);
    showChange(row, column);
}

void ResultGrid::showChange(int row, int column) {
    if (cells->headers == 0 || (row > 0 && column > 0)) {
        viewport()->update(); // a signal for each cell would take most of the time
    } else if (row > 0) {
        emit cells->headerDataChanged(Qt::Vertical, row - 1, row - 1);
    } else if (column > 0) {
        emit cells->headerDataChanged(Qt::Horizontal, column - 1, column - 1);
        const int width = std::min(widestHeader, horizontalHeader()->sectionSizeHint(column - 1));
        if (width > columnWidth(column - 1)) setColumnWidth(column - 1, width);
    } else {
        corner->setText(cell(0, 0));
        verticalHeader()->setMinimumWidth(corner->sizeHint().width() + 8);
    }
}

// "Ctrl+C" copies what is selected; the window's "Copy" everything.
void ResultGrid::keyPressEvent(QKeyEvent *event) {
    const QItemSelection selection = selectionModel()->selection();
    if (!event->matches(QKeySequence::Copy) || selection.isEmpty()) {
        QTableView::keyPressEvent(event);
        return;
    }
    const QItemSelectionRange &range = selection.first();
    const int headers = cells->headers;
    QGuiApplication::clipboard()->setText(textOf(*this, range.top() + headers, range.left() + headers,
                                                 range.bottom() + headers, range.right() + headers));
}

QString gridtotext(const ResultGrid &grid) {
    return textOf(grid, 0, 0, grid.rowCount() - 1, grid.columnCount() - 1);
}
