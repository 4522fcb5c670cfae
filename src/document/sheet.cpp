#include "document/sheet.h"

#include <algorithm>
#include <atomic>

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

QString gridIndex(int index) { return QString::number(index); }

bool Sheet::fits(qint64 rowCount, qint64 columnCount) {
    return rowCount >= 0 && columnCount >= 0 && rowCount <= maximumCells && columnCount <= maximumCells
        && rowCount * columnCount <= maximumCells;
}

static QList<Sheet::Key> newKeys(int count) {
    static std::atomic<Sheet::Key> used = 0;
    Sheet::Key key = used.fetch_add(static_cast<Sheet::Key>(count));
    QList<Sheet::Key> keys(count);
    for (Sheet::Key &next : keys) next = ++key;
    return keys;
}

template <class T> static void insertAt(QList<T> &list, int position, const QList<T> &added) {
    list = list.first(position) + added + list.sliced(position);
}

Sheet::Sheet(int dataRows, int dataColumns)
    : rows(firstDataRow), rowKeys(newKeys(firstDataRow - 1)), columnKeys(newKeys(firstDataColumn - 1)) {
    columns.resize(firstDataColumn - 1);
    for (auto &cells : columns) cells.resize(rows - 1);
    growColumns(firstDataColumn + dataColumns, defaultColumnName);
    growRows(firstDataRow + dataRows, defaultRowName);
}

void Sheet::setCell(int row, int column, QString text) {
    const auto breaksLayout = [](QChar c) { return c < u' ' && (c == u'\t' || c == u'\r' || c == u'\n'); };
    if (std::any_of(text.cbegin(), text.cend(), breaksLayout))
        std::replace_if(text.begin(), text.end(), breaksLayout, u' ');
    columns[column - 1][row - 1] = std::move(text);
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
    for (auto &cells : columns) {
        // Inserting alone may take twice the memory. Without a little to spare each new row would copy all
        // cells.
        if (cells.capacity() < cells.size() + count)
            cells.reserve(cells.size() + std::max<qsizetype>(count, cells.size() / 50));
        cells.insert(before - 1, count, QString());
    }
    insertAt(rowKeys, before - 1, newKeys(count));
    rows += count;
    for (int row = before; row < before + count; ++row) {
        columns[colorColumn - 1][row - 1] = black;
        columns[symbolColumn - 1][row - 1] = rowSymbols().first();
        columns[rowNameColumn - 1][row - 1] = naming(row);
    }
}

void Sheet::insertColumns(int before, int count, const Naming &naming) {
    columns.insert(before - 1, count, QList<QString>(rows - 1));
    insertAt(columnKeys, before - 1, newKeys(count));
    // Writing to it gives each column cells of its own, which a reader that fills them in threads relies on.
    for (int column = before; column < before + count; ++column) {
        columns[column - 1][typeRow - 1] = columnTypes().first();
        columns[column - 1][nameRow - 1] = naming(column);
    }
}

void Sheet::removeRows(int first, int count) {
    for (auto &cells : columns) cells.remove(first - 1, count);
    rowKeys.remove(first - 1, count);
    rows -= count;
}

void Sheet::moveRow(int from, int to) {
    for (auto &cells : columns) cells.move(from - 1, to - 1);
    rowKeys.move(from - 1, to - 1);
}

void Sheet::moveColumn(int from, int to) {
    columns.move(from - 1, to - 1);
    columnKeys.move(from - 1, to - 1);
}

template <class T> static QList<T> arranged(const QList<T> &list, int fixed, const QList<int> &order) {
    QList<T> result = list.first(fixed);
    result.reserve(fixed + order.size());
    for (const int item : order) result.append(list[item - 1]);
    return result;
}

void Sheet::arrangeRows(const QList<int> &order) {
    for (auto &cells : columns) cells = arranged(cells, firstDataRow - 1, order);
    rowKeys = arranged(rowKeys, firstDataRow - 1, order);
    rows = firstDataRow + static_cast<int>(order.size());
}

void Sheet::arrangeColumns(const QList<int> &order) {
    columns = arranged(columns, firstDataColumn - 1, order);
    columnKeys = arranged(columnKeys, firstDataColumn - 1, order);
}

void Sheet::clearData() {
    for (int column = firstDataColumn; column < columnCount(); ++column)
        std::fill(columns[column - 1].begin() + firstDataRow - 1, columns[column - 1].end(), QString());
    rowKeys = newKeys(rows - 1);
    columnKeys = newKeys(columnCount() - 1);
}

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
