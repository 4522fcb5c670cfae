#include "document/edit.h"

#include <cmath>

EditResult overwriting(const Sheet &before, Sheet after, const QList<int> &columns, int top, int bottom) {
    const auto isLost = [&](int row, int column) {
        return !before.cell(row, column).isEmpty()
            && (row >= after.rowCount() || column >= after.columnCount()
                || after.cell(row, column) != before.cell(row, column));
    };
    const Sheet::Extent used = before.used();
    QString question;
    for (int column = firstDataColumn; column <= used.column && question.isEmpty(); ++column) {
        const bool isRead = columns.contains(column);
        for (int row = firstDataRow; row <= used.row && question.isEmpty(); ++row)
            if (!(isRead && row >= top && row <= bottom) && isLost(row, column))
                question = "This overwrites other data, such as those in column \""
                         + before.columnName(column) + "\", row \"" + before.rowName(row)
                         + "\". Do you want to go on?";
    }
    EditResult result(std::move(after));
    result.question = question;
    return result;
}

EditResult overwriting(const Sheet &before, Sheet after, const Tmyarray &read) {
    return overwriting(before, std::move(after), {read.datacolnums.begin(), read.datacolnums.end()},
                       read.firstrow, read.firstrow + read.numrows - 1);
}

EditResult writeBack(Sheet sheet, const Tmyarray &selected, const num::TarrayDD &numbers, int digits) {
    for (int i = 1; i <= numbers.rows(); ++i)
        for (const double x : numbers[i])
            if (!std::isfinite(x)) return EditResult::refused(beyondNumbers);
    for (int k = 1; k <= selected.numcolumns; ++k)
        for (int i = 1; i <= selected.numrows; ++i)
            if (const double x = numbers[i][k]; !num::isMissing(x))
                sheet.setCell(selected.firstrow + i - 1, selected.datacolnums[k], generalNumber(x, digits));
    return sheet;
}
