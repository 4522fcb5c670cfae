#include "document/refusals.h"

#include "document/columnnames.h"
#include "document/wording.h"

QString nameOrPlace(const Sheet &sheet, int column) {
    const QString &name = sheet.columnName(column);
    return name.trimmed().isEmpty() ? "no. " + QString::number(column - firstDataColumn + 1) : name;
}

QString cellPlace(const Sheet &sheet, int row, int column) {
    return "row " + sheet.rowName(row) + " column " + nameOrPlace(sheet, column);
}

QString unfitColumns(const QString &message, const Sheet &sheet, const Selection &selection) {
    int numbers = 0, groups = 0, texts = 0, empty = 0;
    const QList<int> filled = selection.bounds(sheet).columns;
    for (const int column : selection.dataColumns(sheet)) {
        if (!filled.contains(column))
            // An empty one before others counts, as some commands take it for a column of unknown values.
            empty += !filled.isEmpty() && column < filled.last() && !hasDefaultName(sheet, column);
        else if (sheet.isNumeric(column))
            ++numbers;
        else
            ++(sheet.type(column) == "Group" ? groups : texts);
    }
    QStringList kinds;
    if (numbers > 0) kinds.append(counted(numbers, "column") + " of numbers");
    if (groups > 0) kinds.append(counted(groups, "Group column"));
    if (texts > 0) kinds.append(counted(texts, "String column"));
    if (empty > 0) kinds.append(counted(empty, "empty column"));
    return kinds.isEmpty() ? message : message + "; selected: " + kinds.join(", ");
}

QString noLogarithm(const Sheet &sheet, const Tmyarray &selected) {
    for (int i = 1; i <= selected.numrows; ++i)
        for (int k = 1; k <= selected.numcolumns; ++k) {
            if (selected.arr[i][k] > 0) continue;
            const int row = selected.firstrow + i - 1, column = selected.datacolnums[k];
            return "Can not log-transform zero or negative values: " + sheet.cell(row, column).trimmed()
                 + " in " + cellPlace(sheet, row, column);
        }
    return {};
}
