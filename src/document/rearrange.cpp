#include "document/rearrange.h"

#include "document/columnnames.h"
#include "document/matchedrows.h"
#include "document/refusals.h"
#include "document/wording.h"

#include <QHash>
#include <QMap>

#include <algorithm>
#include <vector>

namespace {

QString dash() { return columnTypes().first(); }

// The sheet without its data and their types, with room for others; nothing when they are too many.
std::optional<Sheet> cleared(const Sheet &sheet, qint64 dataRows, qint64 dataColumns) {
    const qint64 rows = std::max<qint64>(sheet.rowCount(), firstDataRow + dataRows);
    const qint64 columns = std::max<qint64>(sheet.columnCount(), firstDataColumn + dataColumns);
    if (!Sheet::fits(rows, columns)) return std::nullopt;
    Sheet result = sheet;
    result.clearData();
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        result.setCell(typeRow, column, dash());
    // With its name, a column that is left over would read as one of unknown values.
    for (int column = sheet.used().column; column >= firstDataColumn + dataColumns; --column)
        result.setCell(nameRow, column, defaultColumnName(column));
    result.growRows(static_cast<int>(rows), gridIndex);
    result.growColumns(static_cast<int>(columns), gridIndex);
    return result;
}

// Why these rows or columns can't be taken `size` at a time; empty when they can.
QString misfit(int count, const QString &what, int size) {
    if (size > count) return QString("There are only %1 %2").arg(count).arg(what);
    if (count % size == 0) return {};
    return QString("The %1 %2 in use are no multiple of %3. Mark unknown values in their place with \"?\".")
        .arg(count)
        .arg(what)
        .arg(size);
}

void resetAttributes(Sheet &sheet, int firstRow, int lastRow) {
    for (int row = firstRow; row <= lastRow; ++row) {
        sheet.setCell(row, colorColumn, "Black");
        sheet.setCell(row, symbolColumn, rowSymbols().first());
        sheet.setCell(row, rowNameColumn, defaultRowName(row));
    }
}

// Counts pairs of values, each numbered in the order in which it first appears.
template <class Value> class PairCounts {
public:
    void add(const Value &row, const Value &column) {
        const int r = number(rowNumbers, rows, row), c = number(columnNumbers, columns, column);
        ++counts[{r, c}];
    }
    int operator()(int row, int column) const { return counts.value({row, column}); }

    QList<Value> rows, columns;

private:
    static int number(QHash<Value, int> &numbers, QList<Value> &values, const Value &value) {
        const auto known = numbers.constFind(value);
        if (known != numbers.constEnd()) return *known;
        values.append(value);
        return numbers[value] = static_cast<int>(values.size()) - 1;
    }

    QHash<Value, int> rowNumbers, columnNumbers;
    QHash<std::pair<int, int>, int> counts;
};

template <class Value> void writeCounts(Sheet &sheet, const PairCounts<Value> &counts) {
    for (int column = 0; column < counts.columns.size(); ++column)
        for (int row = 0; row < counts.rows.size(); ++row)
            sheet.setCell(firstDataRow + row, firstDataColumn + column, QString::number(counts(row, column)));
}

bool isOfNumbers(const Sheet &sheet, int column) {
    const auto values = sheet.column(column).sliced(firstDataRow - 1);
    return std::ranges::all_of(values, [](const QString &cell) { return cellValue(cell).has_value(); })
        && std::ranges::any_of(values, [](const QString &cell) { return cellValue(cell) != num::missing; });
}

} // namespace

EditResult transpose(const Sheet &sheet) {
    const Sheet::Extent used = sheet.used();
    if (used.row == 0) return {};
    // One empty row and column follow the data.
    const int dataRows = used.column - firstDataColumn + 2, dataColumns = used.row - firstDataRow + 2;
    if (!Sheet::fits(firstDataRow + dataRows, firstDataColumn + dataColumns))
        return EditResult::refused(Sheet::tooLarge);
    Sheet result(dataRows, dataColumns);
    for (int row = nameRow; row <= used.row; ++row)
        for (int column = rowNameColumn; column <= used.column; ++column)
            result.setCell(column - 1, row + 1, sheet.cell(row, column));

    QStringList labels;
    for (int column = firstDataColumn; column <= used.column; ++column)
        if (!sheet.isNumeric(column) && isOfNumbers(sheet, column)) labels.append(nameOrPlace(sheet, column));
    if (labels.isEmpty()) return result;
    return {result, listed(labels) + ", which held labels, " + (labels.size() == 1 ? "is a row" : "are rows")
                        + " of data now"};
}

EditResult groupColumns(const Sheet &sheet, int size) {
    const Sheet::Extent used = sheet.used();
    if (used.row == 0 || size < 1) return {};
    const int rows = used.row - firstDataRow + 1, columns = used.column - firstDataColumn + 1;
    if (const QString why = misfit(columns, "columns", size); !why.isEmpty()) return EditResult::refused(why);
    const int groups = columns / size;
    auto result = cleared(sheet, groups, qint64(size) * rows);
    if (!result) return EditResult::refused(Sheet::tooLarge);
    for (int group = 0; group < groups; ++group)
        for (int member = 0; member < size; ++member)
            for (int row = 0; row < rows; ++row)
                result->setCell(firstDataRow + group, firstDataColumn + row * size + member,
                                sheet.cell(firstDataRow + row, firstDataColumn + group * size + member));
    for (int k = 0; k < size * rows; ++k)
        result->setCell(nameRow, firstDataColumn + k, QString::number(k + 1));
    resetAttributes(*result, firstDataRow, std::max(used.row, firstDataRow + groups - 1));
    for (int group = 0; group < groups; ++group)
        if (const int first = firstDataColumn + group * size;
            sheet.columnName(first) != defaultColumnName(first))
            result->setCell(firstDataRow + group, rowNameColumn, sheet.columnName(first));
    QStringList names;
    for (int column = firstDataColumn; column <= used.column; ++column)
        names.append(sheet.columnName(column));
    return {*result, mixedSets(names, size, "Columns")};
}

EditResult groupRows(const Sheet &sheet, int size) {
    const Sheet::Extent used = sheet.used();
    if (used.row == 0 || size < 1) return {};
    const int rows = used.row - firstDataRow + 1, columns = used.column - firstDataColumn + 1;
    if (const QString why = misfit(rows, "rows", size); !why.isEmpty()) return EditResult::refused(why);
    const int groups = rows / size;
    auto result = cleared(sheet, groups, qint64(size) * columns);
    if (!result) return EditResult::refused(Sheet::tooLarge);
    for (int member = 0; member < size; ++member)
        for (int column = 0; column < columns; ++column) {
            const int source = firstDataColumn + column, target = source + member * columns;
            result->setCell(typeRow, target, sheet.type(source));
            if (member > 0 && target < sheet.columnCount() && !hasDefaultName(sheet, target)) // it was empty
                result->setCell(nameRow, target, defaultColumnName(target));
            for (int group = 0; group < groups; ++group)
                result->setCell(firstDataRow + group, target,
                                sheet.cell(firstDataRow + group * size + member, source));
        }
    resetAttributes(*result, firstDataRow, used.row);
    for (int group = 0; group < groups; ++group)
        for (const int attribute : {colorColumn, symbolColumn, rowNameColumn})
            result->setCell(firstDataRow + group, attribute,
                            sheet.cell(firstDataRow + group * size, attribute));
    const auto labels = [&](int column) { return sheet.column(column).sliced(firstDataRow - 1, rows); };
    QString message = mixedSets(labels(rowNameColumn), size, "Rows");
    for (int column = firstDataColumn; column <= used.column && message.isEmpty(); ++column)
        message = mixedSets(labels(column), size, nameOrPlace(sheet, column));
    return {*result, message};
}

EditResult contingencyTable(const Sheet &sheet, const Selection &selection) {
    QString message;
    const auto selected = getarray(sheet, selection, byPlace, message);
    const auto refused = [](const QString &why, bool texts) {
        return EditResult::refused(texts ? why + ". " + countsTexts : why);
    };
    if (!selected) return refused(message, !selection.bounds(sheet).columns.isEmpty());
    if (selected->numcolumns != 2)
        return refused(unfitColumns("Must select two columns", sheet, selection), selected->numgroups > 0);

    PairCounts<double> counts;
    for (int i = 1; i <= selected->numrows; ++i) {
        const double row = selected->arr[i][1], column = selected->arr[i][2];
        if (!num::isMissing(row) && !num::isMissing(column)) counts.add(row, column);
    }
    if (counts.rows.isEmpty()) return EditResult::refused("No valid data in array");
    auto result = cleared(sheet, counts.rows.size(), counts.columns.size());
    if (!result) return EditResult::refused(Sheet::tooLarge);
    resetAttributes(*result, firstDataRow, sheet.used().row);
    for (int i = 0; i < counts.rows.size(); ++i)
        result->setCell(firstDataRow + i, rowNameColumn, "r" + generalNumber(counts.rows[i]));
    for (int i = 0; i < counts.columns.size(); ++i)
        result->setCell(nameRow, firstDataColumn + i, "c" + generalNumber(counts.columns[i]));
    writeCounts(*result, counts);
    EditResult counted = overwriting(sheet, *result, *selected);
    // Other values tell by themselves which column they come from.
    if (std::ranges::any_of(counts.rows, [&](double value) { return counts.columns.contains(value); }))
        counted.message = "The rows are the values of " + nameOrPlace(sheet, selected->datacolnums[1])
                        + ", the columns those of " + nameOrPlace(sheet, selected->datacolnums[2]);
    return counted;
}

EditResult valuePairsToMatrix(const Sheet &sheet) {
    const Sheet::Extent used = sheet.used();
    if (used.row == 0 || sheet.columnCount() < firstDataColumn + 2) return {};
    PairCounts<QString> counts;
    static const QMap<QString, QString> gaps{{"", "an empty cell"}, {"?", "a \"?\""}, {"NA", "\"NA\""}};
    int unknown = 0;
    for (int row = firstDataRow; row <= used.row; ++row) {
        const QString first = unifiedName(sheet.cell(row, firstDataColumn)),
                      second = unifiedName(sheet.cell(row, firstDataColumn + 1));
        counts.add(second, first);
        unknown += gaps.contains(first) || gaps.contains(second);
    }

    const int rows = static_cast<int>(counts.rows.size()), columns = static_cast<int>(counts.columns.size());
    if (!Sheet::fits(firstDataRow + rows, firstDataColumn + columns))
        return EditResult::refused(Sheet::tooLarge);
    Sheet result(rows, columns);
    for (int i = 0; i < rows; ++i) result.setCell(firstDataRow + i, rowNameColumn, counts.rows[i]);
    for (int i = 0; i < columns; ++i) result.setCell(nameRow, firstDataColumn + i, counts.columns[i]);
    writeCounts(result, counts);
    EditResult counted =
        overwriting(sheet, result, {firstDataColumn, firstDataColumn + 1}, firstDataRow, used.row);
    if (!counted.question.isEmpty())
        counted.question = "This counts pairs in the first two columns, " + sheet.columnName(firstDataColumn)
                         + " and " + sheet.columnName(firstDataColumn + 1) + ". " + counted.question;
    QStringList found;
    for (const QString &text : gaps.keys())
        if (counts.rows.contains(text) || counts.columns.contains(text)) found.append(gaps[text]);
    if (unknown > 0)
        counted.message = QString::number(unknown) + (unknown == 1 ? " pair holds " : " pairs hold ")
                        + found.join(" or ") + ", which counts as a category";
    return counted;
}

EditResult stackGroups(const Sheet &sheet, const Selection &selection) {
    QString message;
    const auto selected = getarray(sheet, selection, {.groups = mostGroupColumns}, message);
    if (!selected) return EditResult::refused(message);
    const int columns = selected->numcolumns, groups = selected->numgroups1;
    auto result = cleared(sheet, 0, qint64(groups) * columns);
    if (!result) return EditResult::refused(Sheet::tooLarge);

    for (int group = 0; group < groups; ++group)
        for (int k = 0; k < columns; ++k) {
            const QString &name = selected->colnames[k];
            result->setCell(nameRow, firstDataColumn + group * columns + k,
                            groups > 1 ? name + " (" + selected->group1names[group] + ')' : name);
        }

    std::vector<int> members(static_cast<std::size_t>(groups) + 1);
    for (int i = 1; i <= selected->numrows; ++i) {
        const int group = selected->group1nums[i];
        if (group == noGroup) continue;
        const int row = firstDataRow + members[static_cast<std::size_t>(group)]++;
        for (int k = 1; k <= columns; ++k) {
            const double x = selected->arr[i][k];
            const QString &cell = sheet.cell(selected->firstrow + i - 1, selected->datacolnums[k]);
            result->setCell(row, firstDataColumn + (group - 1) * columns + k - 1,
                            num::isMissing(x) ? cell.trimmed() : generalNumber(x)); // "?" stays
        }
    }
    const bool staysInRows = selected->numgroups == 0 && selected->firstrow == firstDataRow;
    resetAttributes(*result, firstDataRow + (staysInRows ? selected->numrows : 0), sheet.used().row);
    QList<int> read(selected->datacolnums.begin(), selected->datacolnums.end());
    for (const int column : selection.bounds(sheet).columns)
        if (sheet.type(column) == "Group") {
            read.append(column);
            break;
        }
    EditResult stacked =
        overwriting(sheet, *result, read, selected->firstrow, selected->firstrow + selected->numrows - 1);
    QStringList warnings{doubtfulGroups(sheet, selection, 1), lettersAsNumbers(sheet, selection)};
    warnings.append(ungroupedLeftOut(static_cast<int>(std::ranges::count(selected->group1nums, noGroup))));
    warnings.append(mispairedGroups(sheet, *selected));
    warnings.removeAll(QString());
    stacked.message = warnings.join(u'\n');
    return stacked;
}
