#include "windows/resultgrid.h"

#include "document/numbertext.h"

#include <QAbstractTableModel>
#include <QHash>
#include <QHeaderView>

class ResultGridModel : public QAbstractTableModel {
public:
    using QAbstractTableModel::QAbstractTableModel;

    void setSize(int newRows, int newColumns) {
        beginResetModel();
        rows = newRows;
        columns = newColumns;
        texts = QList<QString>(static_cast<qsizetype>(rows) * columns);
        colors.clear();
        endResetModel();
    }

    QString &text(int row, int column) { return texts[static_cast<qsizetype>(row) * columns + column]; }
    const QString &text(int row, int column) const {
        return texts[static_cast<qsizetype>(row) * columns + column];
    }

    void changed(int row, int column) {
        if (row == 0)
            emit headerDataChanged(Qt::Horizontal, column - 1, column - 1);
        else if (column == 0)
            emit headerDataChanged(Qt::Vertical, row - 1, row - 1);
        else
            emit dataChanged(index(row - 1, column - 1), index(row - 1, column - 1));
    }

    int rowCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : std::max(0, rows - 1);
    }
    int columnCount(const QModelIndex &parent = {}) const override {
        return parent.isValid() ? 0 : std::max(0, columns - 1);
    }

    QVariant data(const QModelIndex &index, int role) const override {
        const int row = index.row() + 1, column = index.column() + 1;
        if (role == Qt::DisplayRole) return text(row, column);
        if (const Argb color = colors.value({row, column}); color != 0) {
            if (role == Qt::BackgroundRole) return toColor(color);
            if (role == Qt::ForegroundRole) return QColor(Qt::black);
        }
        return {};
    }

    QVariant headerData(int section, Qt::Orientation orientation, int role) const override {
        if (role != Qt::DisplayRole && role != Qt::ToolTipRole) return {};
        return orientation == Qt::Horizontal ? text(0, section + 1) : text(section + 1, 0);
    }

    int rows = 0, columns = 0;
    QHash<QPair<int, int>, Argb> colors;

private:
    QList<QString> texts;
};

ResultGrid::ResultGrid(QWidget *parent) : QTableView(parent), cells(new ResultGridModel(this)) {
    setModel(cells);
    setEditTriggers(NoEditTriggers);
    setWordWrap(false);
    horizontalHeader()->setDefaultSectionSize(100);
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() + 8);
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    horizontalHeader()->setTextElideMode(Qt::ElideRight);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    verticalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
}

void ResultGrid::setSize(int rows, int columns) { cells->setSize(rows, columns); }
int ResultGrid::rowCount() const { return cells->rows; }
int ResultGrid::columnCount() const { return cells->columns; }

void ResultGrid::setCell(int row, int column, const QString &text) {
    cells->text(row, column) = text;
    cells->changed(row, column);
}

void ResultGrid::setCell(int row, int column, double value, int digits) {
    setCell(row, column, generalNumber(value, digits));
}

QString ResultGrid::cell(int row, int column) const { return cells->text(row, column); }

void ResultGrid::setCellColor(int row, int column, Argb color) {
    cells->colors.insert({row, column}, color);
    cells->changed(row, column);
}

QString gridtotext(const ResultGrid &grid) {
    QString text;
    for (int row = 0; row < grid.rowCount(); ++row)
        for (int column = 0; column < grid.columnCount(); ++column)
            text += grid.cell(row, column) + (column + 1 < grid.columnCount() ? "\t" : "\r\n");
    return text;
}
