#include "sheet/sheetmodel.h"

#include "document/colornames.h"
#include "document/handover.h"
#include "document/numbertext.h"
#include "sheet/icons.h"

static constexpr Argb antiqueWhite = 0xFFFAEBD7;

static bool isAttribute(int row, int column) { return row < firstDataRow || column < firstDataColumn; }

SheetModel::SheetModel(Document &document, QObject *parent)
    : QAbstractTableModel(parent), document(document) {
    connect(&document, &Document::cellEdited, this, &SheetModel::cellEdited);
    connect(&document, &Document::grown, this, &SheetModel::refresh);
    refresh();
}

void SheetModel::refresh() {
    const Sheet &sheet = document.sheet();
    const int rowsAfter = sheet.rowCount() + 1, columnsAfter = sheet.columnCount() + 1;
    const int newRows = sheet.rowCount() - !Sheet::fits(rowsAfter, sheet.columnCount());
    const int newColumns = sheet.columnCount() - !Sheet::fits(rowsAfter, columnsAfter);
    if (newRows > rows) {
        beginInsertRows({}, rows, newRows - 1);
        rows = newRows;
        endInsertRows();
    } else if (newRows < rows) {
        beginRemoveRows({}, newRows, rows - 1);
        rows = newRows;
        endRemoveRows();
    }
    if (newColumns > columns) {
        beginInsertColumns({}, columns, newColumns - 1);
        columns = newColumns;
        endInsertColumns();
    } else if (newColumns < columns) {
        beginRemoveColumns({}, newColumns, columns - 1);
        columns = newColumns;
        endRemoveColumns();
    }
    emit dataChanged(index(0, 0), index(rows - 1, columns - 1));
    emit headerDataChanged(Qt::Horizontal, 0, columns - 1);
    emit headerDataChanged(Qt::Vertical, 0, rows - 1);
}

void SheetModel::cellEdited(int row, int column) {
    // A type decides how its whole column is shown.
    emit dataChanged(cell(row, column), cell(row == typeRow ? rows : row, column));
    if (row < firstDataRow) emit headerDataChanged(Qt::Horizontal, column - 1, column - 1);
    if (column < firstDataColumn) emit headerDataChanged(Qt::Vertical, row - 1, row - 1);
}

QString SheetModel::shownText(int row, int column) const {
    const Sheet &sheet = document.sheet();
    const QString &text = sheet.cell(row, column);
    const int decimals = document.state().decimals - 1;
    if (decimals < 0 || isAttribute(row, column) || !sheet.isNumeric(column)) return text;
    const auto value = readNumber(QStringView(text).trimmed());
    return value ? fixedNumber(*value, decimals) : text;
}

QVariant SheetModel::data(const QModelIndex &index, int role) const {
    const Sheet &sheet = document.sheet();
    const int row = index.row() + 1, column = index.column() + 1;
    if (row >= sheet.rowCount() || column >= sheet.columnCount()) return {}; // behind the sheet
    switch (role) {
    case Qt::DisplayRole:
        return shownText(row, column);
    case Qt::EditRole:
        return sheet.cell(row, column);
    case Qt::TextAlignmentRole: {
        const bool number = !isAttribute(row, column) && sheet.isNumeric(column);
        return QVariant::fromValue(Qt::AlignVCenter | (number ? Qt::AlignRight : Qt::AlignLeft));
    }
    case Qt::BackgroundRole:
        if (!isAttribute(row, column)) return {};
        if (row >= firstDataRow && column == colorColumn) return toColor(rowColor(sheet.cell(row, column)));
        return toColor(antiqueWhite);
    case Qt::ForegroundRole:
        if (!isAttribute(row, column)) return {};
        if (row >= firstDataRow && column == colorColumn && qGray(rowColor(sheet.cell(row, column))) < 128)
            return QColor(Qt::white);
        return QColor(Qt::black);
    default:
        return {};
    }
}

bool SheetModel::setData(const QModelIndex &index, const QVariant &value, int role) {
    if (role != Qt::EditRole) return false;
    const int row = index.row() + 1, column = index.column() + 1;
    document.makeRoom(row, column); // a sheet without rows or columns begins with the empty ones behind it
    if (value.toString() != document.sheet().cell(row, column))
        document.editCell(row, column, value.toString());
    return true;
}

QVariant SheetModel::headerData(int section, Qt::Orientation orientation, int role) const {
    const Sheet &sheet = document.sheet();
    const int at = section + 1;
    if (orientation == Qt::Vertical) {
        if (role != Qt::DisplayRole || at >= sheet.rowCount()) return {};
        if (at == typeRow) return QStringLiteral("Type");
        if (at == nameRow) return QStringLiteral("Name");
        return sheet.rowName(at);
    }
    if (at >= sheet.columnCount()) return {};
    if (role == Qt::DisplayRole) {
        if (at == colorColumn) return QStringLiteral("Color");
        if (at == symbolColumn) return QStringLiteral("Symbol");
        if (at == rowNameColumn) return QStringLiteral("Name");
        return sheet.columnName(at);
    }
    if (role == Qt::DecorationRole && at >= firstDataColumn) return typeIcon(sheet.type(at));
    return {};
}

Qt::ItemFlags SheetModel::flags(const QModelIndex &index) const {
    const bool meaningless = index.row() + 1 < firstDataRow && index.column() + 1 < firstDataColumn;
    return Qt::ItemIsSelectable | Qt::ItemIsEnabled | (meaningless ? Qt::NoItemFlags : Qt::ItemIsEditable);
}
