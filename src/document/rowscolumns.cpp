#include "document/rowscolumns.h"

#include <vector>

EditResult insertRows(const Sheet &sheet, const Selection &selection, int count) {
    if (count < 1) return {};
    if (!Sheet::fits(qint64(sheet.rowCount()) + count, sheet.columnCount()))
        return EditResult::refused(Sheet::tooLarge);
    const int first = std::clamp(selection.top, firstDataRow, sheet.rowCount());
    Sheet result = sheet;
    result.insertRows(first, count, [](int row) { return "r" + defaultRowName(row); });
    if (first > firstDataRow)
        for (int row = first; row < first + count; ++row)
            for (const int attribute : {colorColumn, symbolColumn})
                result.setCell(row, attribute, sheet.cell(first - 1, attribute));
    return result;
}

EditResult insertColumns(const Sheet &sheet, const Selection &selection, int count) {
    if (count < 1) return {};
    if (!Sheet::fits(sheet.rowCount(), qint64(sheet.columnCount()) + count))
        return EditResult::refused(Sheet::tooLarge);
    const int first = std::clamp(selection.left, firstDataColumn, sheet.columnCount());
    Sheet result = sheet;
    result.insertColumns(first, count,
                         [](int column) { return "c" + QString::number(column - firstDataColumn + 1); });
    return result;
}

EditResult removeSelected(const Sheet &sheet, const Selection &selection) {
    Sheet result = sheet;
    if (selection.mode == Selection::Mode::Rows && selection.top >= firstDataRow) {
        result.removeRows(selection.top, selection.bottom - selection.top + 1);
    } else if (selection.mode == Selection::Mode::Columns && selection.left >= firstDataColumn) {
        QList<int> left;
        for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
            if (!selection.hasColumn(column)) left.append(column);
        result.arrangeColumns(left);
    } else {
        return EditResult::refused("Select the data rows or columns to remove by their headers");
    }
    return result;
}

// ---- Sorting ----

namespace {

struct SortKey {
    int row;
    std::optional<double> number;
    QString text;
};

int compare(const SortKey &a, const SortKey &b) {
    if (a.number && b.number) return (*a.number > *b.number) - (*a.number < *b.number);
    return a.text.compare(b.text);
}

bool isNumberOrUnknown(const SortKey &label) {
    const QStringView text = QStringView(label.text).trimmed();
    return text.isEmpty() || text == u"?" || readNumber(text);
}

// Among numbers and texts this order has circles (10 < 9a < 9b, but 9 < 10), on which the standard algorithms
// may fail. A merge sort leaves such cells in some order, and equal ones in the order they had.
void mergeSort(std::vector<SortKey> &keys, int direction) {
    std::vector<SortKey> merged(keys.size());
    for (std::size_t width = 1; width < keys.size(); width *= 2) {
        for (std::size_t begin = 0; begin < keys.size(); begin += 2 * width) {
            const std::size_t middle = std::min(begin + width, keys.size());
            const std::size_t end = std::min(begin + 2 * width, keys.size());
            std::size_t left = begin, right = middle;
            for (std::size_t i = begin; i < end; ++i) {
                const bool takeRight =
                    left == middle || (right < end && direction * compare(keys[right], keys[left]) < 0);
                merged[i] = std::move(keys[takeRight ? right++ : left++]);
            }
        }
        std::swap(keys, merged);
    }
}

EditResult sorted(const Sheet &sheet, const Selection &selection, int direction) {
    const QList<int> columns = selection.bounds(sheet).columns;
    if (columns.isEmpty()) return EditResult::refused("No data columns selected");

    const bool numeric = sheet.isNumeric(columns.first());
    std::vector<SortKey> keys;
    QList<int> blanks;
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        const QString &text = sheet.cell(row, columns.first());
        if (text.isEmpty())
            blanks.append(row);
        else
            keys.push_back({row, numeric ? readNumber(changecommas(text)) : std::nullopt, text});
    }
    if (!numeric && std::ranges::all_of(keys, isNumberOrUnknown)) {
        for (SortKey &key : keys) key.text = key.text.trimmed();
        mergeSort(keys, direction); // "2" and "2.0" have one value but are two groups: each stays together
        for (SortKey &key : keys) key.number = readNumber(key.text);
    }
    mergeSort(keys, direction);

    QList<int> order;
    order.reserve(sheet.rowCount());
    for (const SortKey &key : keys) order.append(key.row);
    Sheet result = sheet;
    result.arrangeRows(order + blanks);
    return result;
}

} // namespace

EditResult sortAscending(const Sheet &sheet, const Selection &selection) {
    return sorted(sheet, selection, 1);
}

EditResult sortDescending(const Sheet &sheet, const Selection &selection) {
    return sorted(sheet, selection, -1);
}

// ---- Removing what tells nothing ----

namespace {

// What the cells of a row or column hold.
class Content {
public:
    void add(const QString &cell) {
        const QString text = cell.trimmed();
        if (text.isEmpty() || text == "?") return;
        const std::optional<double> number = readNumber(text);
        if (!number || *number != 0) ++nonzero;
        if (!known) {
            firstNumber = number;
            firstText = cell;
        } else if (number && firstNumber ? *number != *firstNumber : cell != firstText) {
            constant = false;
        }
        known = true;
    }

    bool is(const Uninformative &kind) const {
        return (kind.allZero && nonzero == 0) || (kind.allMissing && !known)
            || (kind.singleton && nonzero == 1) || (kind.constant && constant);
    }

private:
    bool known = false, constant = true;
    int nonzero = 0;
    std::optional<double> firstNumber;
    QString firstText;
};

} // namespace

Sheet removeUninformative(Sheet sheet, const Uninformative &rows, const Uninformative &columns) {
    const Uninformative labels{.allMissing = columns.allMissing, .constant = columns.constant};
    const Sheet::Extent used = sheet.used();
    QList<int> informative;
    bool isNumeric = false;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        Content content;
        for (int row = firstDataRow; row <= used.row; ++row) content.add(sheet.cell(row, column));
        const bool isLabel = !sheet.isNumeric(column);
        if (column <= used.column && content.is(isLabel ? labels : columns)) continue;
        informative.append(column);
        isNumeric = isNumeric || (column <= used.column && !isLabel);
    }
    sheet.arrangeColumns(informative);
    if (!isNumeric) return sheet;

    std::vector<Content> contents(static_cast<std::size_t>(sheet.rowCount()));
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        if (!sheet.isNumeric(column)) continue;
        for (int row = firstDataRow; row < sheet.rowCount(); ++row)
            contents[static_cast<std::size_t>(row)].add(sheet.cell(row, column));
    }
    informative.clear();
    for (int row = firstDataRow; row < sheet.rowCount(); ++row)
        if (row > used.row || !contents[static_cast<std::size_t>(row)].is(rows)) informative.append(row);
    sheet.arrangeRows(informative);
    return sheet;
}
