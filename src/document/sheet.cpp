#include "document/sheet.h"

#include <algorithm>

const QStringList &columnTypes() {
    static const QStringList types{"-", "Group", "Ordinal", "Nominal", "Binary", "String"};
    return types;
}

const QStringList &rowSymbols() {
    static const QStringList symbols{
        "Dot",         "Plus",        "Square",        "Fill square",  "X",       "O",
        "Diamond",     "Star",        "Triangle",      "Dash",         "Bar",     "Oval",
        "Fill triang", "Inv. triang", "Fill inv. tri", "Fill diamond", "Image 1", "Image 2",
        "Image 3",     "Image 4",     "Image 5",       "Image 6",      "Image 7", "Image 8"};
    return symbols;
}

QString validsymbol(const QString &symbol) {
    return rowSymbols().contains(symbol) ? symbol : rowSymbols().first();
}

QString defaultRowName(int row) { return QString::number(row - firstDataRow + 1); }

QString defaultColumnName(int column) {
    QString name;
    for (int n = column - firstDataColumn + 1; n > 0; n = (n - 1) / 26)
        name.prepend(QChar(u'A' + (n - 1) % 26));
    return name;
}

bool Sheet::fits(qint64 rowCount, qint64 columnCount) {
    return rowCount >= 0 && columnCount >= 0 && rowCount <= maximumCells && columnCount <= maximumCells
        && rowCount * columnCount <= maximumCells;
}

Sheet::Sheet(int dataRows, int dataColumns) : rows(firstDataRow) {
    columns.resize(firstDataColumn - 1);
    for (auto &cells : columns) cells.resize(rows - 1);
    growColumns(firstDataColumn + dataColumns, defaultColumnName);
    growRows(firstDataRow + dataRows, defaultRowName);
}

void Sheet::setCell(int row, int column, const QString &text) {
    QString &cell = columns[column - 1][row - 1];
    cell = text;
    const auto breaksLayout = [](QChar c) { return c == u'\t' || c == u'\r' || c == u'\n'; };
    if (std::any_of(text.begin(), text.end(), breaksLayout))
        std::replace_if(cell.begin(), cell.end(), breaksLayout, u' ');
}

void Sheet::growRows(int rowCount, const Naming &naming) {
    if (rowCount > rows) insertRows(rows, rowCount - rows, naming);
}

void Sheet::growColumns(int columnCount, const Naming &naming) {
    if (columnCount > this->columnCount())
        insertColumns(this->columnCount(), columnCount - this->columnCount(), naming);
}

void Sheet::insertRows(int before, int count, const Naming &naming) {
    static const QString black("Black");
    for (auto &cells : columns) cells.insert(before - 1, count, QString());
    rows += count;
    for (int row = before; row < before + count; ++row) {
        columns[colorColumn - 1][row - 1] = black;
        columns[symbolColumn - 1][row - 1] = rowSymbols().first();
        columns[rowNameColumn - 1][row - 1] = naming(row);
    }
}

void Sheet::insertColumns(int before, int count, const Naming &naming) {
    columns.insert(before - 1, count, QList<QString>(rows - 1));
    for (int column = before; column < before + count; ++column) {
        columns[column - 1][typeRow - 1] = columnTypes().first();
        columns[column - 1][nameRow - 1] = naming(column);
    }
}

void Sheet::removeRows(int first, int count) {
    for (auto &cells : columns) cells.remove(first - 1, count);
    rows -= count;
}

void Sheet::removeColumns(int first, int count) { columns.remove(first - 1, count); }

void Sheet::moveRow(int from, int to) {
    for (auto &cells : columns) cells.move(from - 1, to - 1);
}

void Sheet::moveColumn(int from, int to) { columns.move(from - 1, to - 1); }

bool Sheet::isNumeric(int column) const { return type(column) != "Group" && type(column) != "String"; }

Sheet::Extent Sheet::used() const {
    Extent extent;
    for (int column = firstDataColumn; column < columnCount(); ++column) {
        const auto &cells = this->column(column);
        for (int row = rows - 1; row >= firstDataRow; --row) {
            if (cells[row - 1].isEmpty()) continue;
            extent = {std::max(extent.row, row), column};
            break;
        }
    }
    return extent;
}
