#include "document/evaluate.h"

#include "numerics/statistics/descriptive.h"

namespace {

// The value of a selected column in a row of the sheet; 0 where there is no such column.
double valueIn(const Tcolumns &columns, qsizetype j, int row) {
    if (j < 0 || j >= columns.columnlist.size()) return 0;
    const Tcolumn &column = columns.columnlist[j];
    const int i = row - column.firstrow + 1;
    return i >= 1 && i <= column.vec.size() ? column.vec[i] : num::missing;
}

Expression::Cell statistics(const Tcolumn &column) {
    Expression::Cell cell;
    cell.variables[Expression::N] = column.n;
    cell.variables[Expression::Mean] = num::mean(column.vec);
    cell.variables[Expression::Stdev] = num::stdev(column.vec);
    cell.variables[Expression::Sum] = num::total(column.vec);
    double min = num::missing, max = -num::missing;
    for (const double x : column.vec) {
        if (num::isMissing(x)) continue;
        min = std::min(min, x);
        max = std::max(max, x);
    }
    cell.variables[Expression::Min] = min;
    cell.variables[Expression::Max] = max;
    return cell;
}

} // namespace

Evaluation evaluate(const Sheet &sheet, const Selection &selection, const QString &text,
                    num::Generators &generators) {
    if (selection.bounds(sheet).columns.isEmpty())
        return EditResult::refused("No data columns selected. Only cells that have a value are replaced");
    QString message;
    const auto columns = getcolumns(sheet, selection, message);
    if (!columns) return EditResult::refused(message);
    const auto isText = [](const Tcolumn &column) { return column.vec.empty(); };
    if (std::all_of(columns->columnlist.begin(), columns->columnlist.end(), isText))
        return EditResult::refused("No data columns selected");

    const Expression expression(text, sheet);
    if (const auto &name = expression.unknownColumn())
        return EditResult::refused("No column is named \"" + *name + "\"");
    if (!expression.message().isEmpty()) return EditResult::refused(expression.message());
    Sheet result = sheet;
    int replaced = 0;
    for (int j = 0; j < columns->numcolumns; ++j) {
        const Tcolumn &column = columns->columnlist[j];
        if (isText(column)) continue;
        Expression::Cell cell = statistics(column);
        cell.variables[Expression::J] = j + 1;
        for (int k = 1; k <= column.nall; ++k) {
            const double x = column.vec[k];
            if (num::isMissing(x)) continue;
            cell.row = column.firstrow + k - 1;
            cell.variables[Expression::X] = x;
            cell.variables[Expression::L] = valueIn(*columns, j - 1, cell.row);
            cell.variables[Expression::R] = valueIn(*columns, j + 1, cell.row);
            cell.variables[Expression::U] = k > 1 ? column.vec[k - 1] : 0;
            cell.variables[Expression::D] = k < column.nall ? column.vec[k + 1] : 0;
            cell.variables[Expression::I] = k;
            cell.variables[Expression::Integral] += x;

            const auto value =
                expression.isValid() ? expression.evaluate(cell, generators) : std::optional<double>();
            if (!value)
                return EditResult::refused("The expression has no result in row " + sheet.rowName(cell.row)
                                           + " column " + column.name);
            result.setCell(cell.row, column.colnum, num::isMissing(*value) ? "?" : generalNumber(*value));
            ++replaced;
        }
    }
    return {{std::move(result), lettersAsNumbers(sheet, selection)}, replaced};
}
