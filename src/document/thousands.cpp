#include "document/thousands.h"

#include "document/numbertext.h"
#include "document/wording.h"

#include <QRegularExpression>

// The column's first number with a comma, if all of them may be thousands.
static QString thousandsIn(const Sheet &sheet, int column) {
    static const QRegularExpression thousands("^[+-]?[1-9]\\d{0,2},\\d{3}$");
    QString first;
    for (int row = firstDataRow; row < sheet.rowCount(); ++row) {
        if (!sheet.cell(row, column).contains(u',')) continue;
        const QString cell = sheet.cell(row, column).trimmed();
        if (!readNumber(cell)) continue;
        if (!thousands.match(cell).hasMatch()) return {};
        if (first.isEmpty()) first = cell;
    }
    return first;
}

QString thousandsWarning(const Sheet &sheet, const Sheet &before) {
    if (decimalSeparator() == u',') return {};
    QString example;
    QStringList names;
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
        const bool isOld = column < before.columnCount();
        if (!sheet.isNumeric(column) || (isOld && sheet.column(column) == before.column(column))) continue;
        const QString number = thousandsIn(sheet, column);
        if (number.isEmpty() || (isOld && !thousandsIn(before, column).isEmpty())) continue;
        if (example.isEmpty()) example = number;
        names.append(sheet.columnName(column));
    }
    if (names.isEmpty()) return {};
    return "The comma in a number is read as a decimal comma: " + example + " is "
         + QString(example).replace(u',', u'.') + ". If it separates thousands in " + listed(names)
         + ", select those cells and replace \",\" by nothing.";
}
